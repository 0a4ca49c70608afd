namespace Kelvo.Server;

// What becomes of members who send bad input or do not take what they are sent.
public sealed partial class NetServer
{
    public const int StrikeLimit = 20;

    /// <summary>The window opens with its first strike and does not slide.</summary>
    public const double StrikeSeconds = 60;

    private const double BacklogCheckSeconds = 1;

    private readonly HashSet<long> expelledUsers = [];
    private double backlogAt;

    /// <summary>The most packets that may wait in a member's reliable queue.</summary>
    public int ReliableBacklog { get; set; } = 1024;

    /// <summary>The members expelled.</summary>
    public int Kicked { get; private set; }

    public int BacklogKicks { get; private set; }

    public void Strike(NetMember member, SecurityEvent kind, string? why, GameCommand? command = null)
    {
        if (member.Banned)
            return;

        SecurityLog.Record(kind, member, why, command);
        double now = NetTime.Now;
        if (now - member.StrikeSince > StrikeSeconds)
        {
            member.Strikes = 0;
            member.StrikeSince = now;
        }

        member.Strikes++;
        if (member.Strikes is 1 or StrikeLimit / 2)
            Log.Warning($"[Server] Нарушение {Who(member)}: {why} [{member.Strikes}/{StrikeLimit}]");
        if (member.Strikes >= StrikeLimit)
            Expel(member, $"{StrikeLimit} нарушений за {StrikeSeconds:0} с, последнее — {why}");
    }

    /// <summary>Final: neither the member's token nor a new ticket of its account admits it again.</summary>
    public void Expel(NetMember member, string why)
    {
        if (member.Banned)
            return;

        member.Banned = true;
        member.Token = 0;
        if (member.UserId != 0)
            expelledUsers.Add(member.UserId);
        Kicked++;
        SecurityLog.Record(SecurityEvent.Expelled, member, why);
        Log.Warning($"[Server] {Who(member)} исключён из матча: {why}");
        Kick(member, LeaveReason.Violation);
    }

    /// <summary>Disconnects, without a strike, the members whose reliable queue is over its limit, and counts them.</summary>
    public int CheckBacklogs()
    {
        int before = BacklogKicks;
        foreach (var member in members)
        {
            int waiting = member.Peer?.GetPacketsCountInReliableQueue(UdpPipe.ChReliable, ordered: true) ?? 0;
            if (waiting <= ReliableBacklog)
                continue;

            string why = $"очередь надёжной отправки {waiting} пакетов (предел {ReliableBacklog}) — отключён";
            SecurityLog.Record(SecurityEvent.ReliableBacklog, member, $"{why}, вернуться можно");
            Log.Warning($"[Server] {Who(member)}: {why}");
            Kick(member, LeaveReason.Backlog);
            BacklogKicks++;
        }
        return BacklogKicks - before;
    }

    private void CheckBacklogsWhenDue(double now)
    {
        if (now < backlogAt)
            return;

        backlogAt = now + BacklogCheckSeconds;
        CheckBacklogs();
    }
}
