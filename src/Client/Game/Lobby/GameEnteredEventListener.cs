using Protocol.Rooms;

namespace Client;

/// <summary>Calls back when the server has put the player into a room, whichever event announces it.</summary>
public sealed class GameEnteredEventListener : IDisposable
{
    readonly GameManager gameManager;
    Action<bool>? eventCallback;

    /// <param name="eventCallback">Receives true if the player has moved to a classic room together with everybody else.</param>
    public GameEnteredEventListener(GameManager gameManager, Action<bool> eventCallback)
    {
        this.gameManager = gameManager;
        this.eventCallback = eventCallback;
        gameManager.RaiseEvent += OnEvent;
        gameManager.AcsEventsSystem.GameEntered += OnGameEntered;
    }

    public void Dispose()
    {
        gameManager.RaiseEvent -= OnEvent;
        gameManager.AcsEventsSystem.GameEntered -= OnGameEntered;
        eventCallback = null;
    }

    void OnEvent(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is GameEnteredEvent entered) Report(entered.AsClan);
        // The end of this timer would also mean that the player is in a new room, but the server never starts it.
        else if (gameEvent is GameTimerDoneEvent { TimerType: TimerType.GAP_MATCH_TIMER }) Report(asClan: false);
    }

    void OnGameEntered(object? sender, EventArgs args) => Report(asClan: false);

    void Report(bool asClan) => eventCallback?.Invoke(asClan);
}
