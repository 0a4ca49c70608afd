namespace Kelvo.Net;

/// <summary>A player's view of the pick on the wire.</summary>
public static class RulesCodec
{
    public static void Write(NetWriter w, RulesView view)
    {
        w.U8((byte)view.State);
        w.U8((byte)view.Pick);
        w.F32(view.StateLeft);
        w.ZVar(view.Player);
        w.U8((int)view.Team);
        w.Var(view.Version);
        w.ZVar(view.Gold);
        w.Bool(view.Randomed);
        w.U8((byte)view.Mode);
        w.Var(view.Players.Count);
        foreach (var row in view.Players)
        {
            w.ZVar(row.Id);
            w.U8((int)row.Team);
            w.Bool(row.Bot);
            w.Str(row.Hero);
            w.Bool(row.Picked);
            w.Str(row.Name);
        }

        w.Var(view.Bought.Count);
        foreach (string item in view.Bought)
            w.Str(item);
    }

    public static bool Read(ref NetReader r, RulesView view)
    {
        view.State = (GameState)r.U8();
        view.Pick = (HeroPickState)r.U8();
        view.StateLeft = r.F32();
        view.Player = r.ZVar();
        view.Team = (Team)r.U8();
        view.Version = r.VarInt();
        view.Gold = r.ZVar();
        view.Randomed = r.Bool();
        view.Mode = (MatchMode)r.U8();
        view.Players.Clear();
        view.Bought.Clear();
        for (uint left = r.Var(); left > 0 && !r.Failed; left--)
            view.Players.Add(new RulesRow(Id: r.ZVar(), Team: (Team)r.U8(), Bot: r.Bool(), Hero: r.Str(), Picked: r.Bool(), Name: r.Str()));
        for (uint left = r.Var(); left > 0 && !r.Failed; left--)
            view.Bought.Add(r.Str() ?? "");
        return !r.Failed;
    }
}
