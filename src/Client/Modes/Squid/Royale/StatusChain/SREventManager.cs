using Protocol.Rooms;

namespace Client;

/// <summary>One kind of round and the statuses through which it goes.</summary>
public sealed class SRGameMode
{
    public SquidGameType SquidGameMode { get; set; }
    public List<GameStatus> GameState { get; set; } = [];
}

public sealed class SREventData
{
    public List<SRGameMode> SquidGameModes { get; set; } = [];
}

/// <summary>Strings the handlers of a round's statuses together and sets the first going.</summary>
public sealed class SREventManager : Component
{
    [Field] List<GameEventHandler> availableHandlers = [];
    [Field] Label CurrentGameMode = null!;

    /// <summary>Which of the rounds it is.</summary>
    [Field] int currentGameNumber;

    readonly List<GameEventHandler> activeHandlers = [];

    public SREventData ServerEvent { get; set; } = new();

    protected override void OnFirstFrame()
    {
        if (ServerEvent.SquidGameModes.ElementAtOrDefault(currentGameNumber) is not { } mode) return;
        foreach (var status in mode.GameState) activeHandlers.AddRange(availableHandlers.Where(handler => handler.HandlerType == status));
        if (activeHandlers.Count == 0) return;
        activeHandlers[0].Handle(null);
        CurrentGameMode.Text = $"{mode.SquidGameMode}";
        for (int i = 1; i < activeHandlers.Count; i++) activeHandlers[i - 1].SetNext(activeHandlers[i]);
    }
}
