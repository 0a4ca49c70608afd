namespace Kelvo.Server;

/// <summary>Brings what the simulation tells its server to the metrics and the command check.</summary>
internal sealed class ServerHooks(NetServer server) : IServerHooks
{
    public void StepBegin() => ServerNetMetrics.StepBegin();

    public void PublishBegin() => ServerNetMetrics.PublishBegin();

    public void StepEnd() => ServerNetMetrics.StepEnd();

    public void CommandWaited(double milliseconds) => ServerNetMetrics.CmdWaitMs.Add(milliseconds);

    public void CommandSeen(MatchServer.Player player, IClientLink link, in GameCommand command) =>
        AntiCheat.OnCommand(player, server.FindByLink(link), command);
}
