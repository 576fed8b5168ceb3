namespace Client;

/// <summary>Plays every game of a party for me, as far as a person could see what to do.</summary>
public sealed class PartyAutopilot : Component
{
    /// <summary>One scene holds the whole party, and takes it along when it ends.</summary>
    public static bool Switch(bool on)
    {
        Scenes.Find<PartyAutopilot>()?.Node.Destroy();
        if (on) new Node("Autopilot").Add<PartyAutopilot>();
        else if (PartyRoom.MyFigure is { } me) me.Guide = null;
        return true;
    }

    protected override void OnFrame()
    {
        if (PartyRoom.MyFigure is not { } me) return;
        // where the last game sent him means nothing in this one, nor once he is out
        me.Guide = null;
        PartyStage.Current?.PlayForMe(me);
    }
}
