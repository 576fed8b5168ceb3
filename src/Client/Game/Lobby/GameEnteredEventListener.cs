using Protocol.Rooms;

namespace Client;

/// <summary>Tells a lobby that the server has put the player into a room, whichever way it says so.</summary>
public sealed class GameEnteredEventListener : IDisposable
{
    readonly GameManager gameManager;
    Action<bool>? eventCallback;

    public GameEnteredEventListener(GameManager gameManager, Action<bool> eventCallback)
    {
        (this.gameManager, this.eventCallback) = (gameManager, eventCallback);
        gameManager.RaiseEvent += OnEvent;
        gameManager.AcsEventsSystem.GameEntered += OnGameEntered;
    }

    public void Dispose()
    {
        gameManager.RaiseEvent -= OnEvent;
        gameManager.AcsEventsSystem.GameEntered -= OnGameEntered;
        eventCallback = null;
    }

    void OnEvent(string sender, CoreEvent? told)
    {
        if (told is GameEnteredEvent entered) eventCallback?.Invoke(entered.AsClan);
        else if (told is GameTimerDoneEvent { TimerType: TimerType.GAP_MATCH_TIMER }) eventCallback?.Invoke(false);
    }

    void OnGameEntered(object? sender, EventArgs args) => eventCallback?.Invoke(false);
}
