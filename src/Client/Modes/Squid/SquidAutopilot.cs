using Protocol.Rooms;

namespace Client;

/// <summary>Plays the rounds for the local player, and on the island also the tasks.</summary>
public sealed class SquidAutopilot : Component
{
    static GameManager Game => GameManager.GetInstance();

    readonly IslandWalker mWalker = new();
    readonly string mScene = Scenes.Active;

    /// <summary>Starts or ends the autopilot. It survives when the playground loads its scene anew for the next round.</summary>
    /// <returns>Always true. If the scene isn't ready yet, the autopilot waits for it.</returns>
    public static bool Switch(bool on)
    {
        Scenes.Find<SquidAutopilot>()?.Node.Destroy();
        if (on) new Node("Autopilot") { Lasts = true }.Add<SquidAutopilot>();
        return true;
    }

    protected override void OnEnabled() => Scenes.Loaded += EndWithMatch;
    protected override void OnDisabled() => Scenes.Loaded -= EndWithMatch;
    protected override void OnDestroyed() => mWalker.Stop();

    void EndWithMatch(string scene)
    {
        if (scene != mScene) Node.Destroy();
    }

    protected override void OnFrame()
    {
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false, IsAlive: true } || Game.GameData.Game is not { } room) return;
        bool isIslandReady = SILGameSceneManager.Instance is { startCallDone: true };
        bool isPlaygroundReady = SRGameSceneManager.Instance is { startCallDone: true };
        if (isIslandReady) mWalker.Go(room);
        bool isSceneReady = isIslandReady || isPlaygroundReady;
        if (isSceneReady && room.GameStatus == GameStatus.IN_PROGRESS) SquidRound.Current?.PlayForMe();
    }
}
