namespace Client;

/// <summary>Plays the rounds for me by the same buttons that I would press.</summary>
public sealed class SquidAutopilot : Component
{
    static GameManager Game => GameManager.GetInstance();

    /// <summary>It lasts through all rounds, whose scenes come and go.</summary>
    static SquidAutopilot? Running { get; set; }

    public static bool Switch(bool on)
    {
        if (Running.IsAlive()) Running.Node.Destroy();
        Running = null;
        if (on) Running = new Node("Autopilot") { Lasts = true }.Add<SquidAutopilot>();
        return true;
    }

    protected override void OnFrame()
    {
        if (Game.GameData.GetMyPlayer() is { IsSpectator: false, IsAlive: true } && SRGameSceneManager.Instance is { startCallDone: true })
            SquidRound.Current?.PlayForMe();
    }
}
