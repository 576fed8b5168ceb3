using Protocol.Rooms;

namespace Client;

/// <summary>Plays the rounds for me by the same buttons that I would press, and does my share on the island.</summary>
public sealed class SquidAutopilot : Component
{
    static GameManager Game => GameManager.GetInstance();

    readonly IslandWalker mWalker = new();

    /// <summary>It lasts through all rounds, whose scenes come and go.</summary>
    static SquidAutopilot? Running { get; set; }

    public static bool Switch(bool on)
    {
        if (Running.IsAlive()) Running.Node.Destroy();
        Running = null;
        if (on) Running = new Node("Autopilot") { Lasts = true }.Add<SquidAutopilot>();
        return true;
    }

    protected override void OnDestroyed() => mWalker.Stop();

    protected override void OnFrame()
    {
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false, IsAlive: true } || Game.GameData.Game is not { } room) return;
        if (SILGameSceneManager.Instance is { startCallDone: true }) mWalker.Go(room);
        if (room.GameStatus == GameStatus.IN_PROGRESS
            && (SRGameSceneManager.Instance is { startCallDone: true }
                || SILGameSceneManager.Instance is { startCallDone: true })) SquidRound.Current?.PlayForMe();
    }
}
