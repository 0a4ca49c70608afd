using Marvessa;

Terminal.UseUtf8();
return PlayCommand.Run(args);
