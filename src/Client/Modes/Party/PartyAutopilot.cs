namespace Client;

/// <summary>Plays all games of Pool Party for the local player. Used by drive mode.</summary>
public sealed class PartyAutopilot : Component
{
    /// <summary>Turns the autopilot on or off. It belongs to the match scene, and ends with it.</summary>
    /// <returns>Always true. If the local player has no figure yet, the autopilot waits for it.</returns>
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
        // Drops the direction that was set in the last frame. If the game has changed since or the player is eliminated, it no longer applies.
        me.Guide = null;
        PartyStage.Current?.PlayForMe(me);
    }
}
