namespace Client;

/// <summary>Plays every game of a party for me, as far as a person could see what to do.</summary>
public sealed class PartyAutopilot : Component
{
    static PartyAutopilot? Running { get; set; }

    public static bool Switch(bool on)
    {
        if (Running.IsAlive()) Running.Node.Destroy();
        Running = null;
        if (on) Running = new Node("Autopilot") { Lasts = true }.Add<PartyAutopilot>();
        else if (PartyRoom.MyFigure is { } me) me.Guide = null;
        return true;
    }

    protected override void OnFrame()
    {
        if (PartyRoom.MyFigure is { } me) PartyStage.Current?.PlayForMe(me);
    }
}
