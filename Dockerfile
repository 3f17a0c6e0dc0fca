FROM node:24-slim
WORKDIR /town
COPY . .
RUN npm run build && npm prune --omit=dev && npm cache clean --force && mkdir /data && chown node /data
ENV NODE_ENV=production HOST=0.0.0.0 DATA_FOLDER=/data
USER node
VOLUME /data
EXPOSE 4000
CMD ["node", "dist/server/main.js"]
