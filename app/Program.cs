using Kelvo.Server;
using Marvessa;

// Nothing of the game may be named here, or the server would load it.
Terminal.Join();
return ServerOptions.AsksForServer(args) ? ServerProgram.Run(args) : PlayCommand.Run(args);
