using Protocol.Rooms;

namespace Client;

/// <summary>A kind of round, and its statuses in order.</summary>
public sealed class SRGameMode
{
    public SquidGameType SquidGameMode { get; set; }
    public List<GameStatus> GameState { get; set; } = [];
}

public sealed class SREventData
{
    public List<SRGameMode> SquidGameModes { get; set; } = [];
}

/// <summary>Chains the handlers for the statuses of a round, and calls the first one. No scene uses this class.</summary>
public sealed class SREventManager : Component
{
    [Field] List<GameEventHandler> availableHandlers = [];
    [Field] Label CurrentGameMode = null!;

    /// <summary>Index of the round.</summary>
    [Field] int currentGameNumber;

    readonly List<GameEventHandler> activeHandlers = [];

    public SREventData ServerEvent { get; set; } = new();

    protected override void OnFirstFrame()
    {
        if (ServerEvent.SquidGameModes.ElementAtOrDefault(currentGameNumber) is not { } mode) return;
        foreach (var status in mode.GameState) activeHandlers.AddRange(availableHandlers.Where(handler => handler.HandlerType == status));
        if (activeHandlers.Count == 0) return;
        for (int i = 1; i < activeHandlers.Count; i++) activeHandlers[i - 1].SetNext(activeHandlers[i]);
        activeHandlers[0].Handle(request: null);
        CurrentGameMode.Text = $"{mode.SquidGameMode}";
    }
}
