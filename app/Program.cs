using Marvessa;

return args is ["gallery", .. var rest] ? GalleryCommand.Run(new CommandLine(rest)) : 0;
