export const PUBLICATION_TYPES = [
  ...['Website', 'Book', 'Journal', 'Newspaper', 'Film/Online Video', 'Online Database'],
  ...['Advertisement', 'Bible', 'Blog', 'Brochure', 'Cartoon', 'Chapter', 'Conference', 'Congress', 'Court Case', 'Database'],
  ...['Dictionary', 'Digital File', 'Digital Image', 'Dissertation', 'Dissertation Abstract', 'Editorial', 'Email', 'Encyclopedia'],
  ...['Executive Order', 'Federal Bill', 'Federal Report', 'Federal Rule', 'Federal Statute', 'Federal Testimony'],
  ...['Government Publication', 'Interview', 'Introduction', 'Lecture', 'Letter', 'Magazine', 'Mailing List', 'Manuscript', 'Map'],
  ...['Microform', 'Miscellaneous', 'Multivolume', 'Musical Recording', 'Newsgroup', 'Newsletter', 'Painting', 'Pamphlet'],
  ...['Patent', 'Performance', 'Photo', 'Press Release', 'Raw Data', 'Report', 'Reprinted Work', 'Review', 'Scholarly Project'],
  ...['Software', 'TV/Radio', 'Thesis'],
]

export const FIELDS_OF_STUDY = [
  ...['Education', 'Science', 'Mathematics', 'Physics', 'Art', 'Humanities', 'Technology', 'Politics', 'Economics'],
]
