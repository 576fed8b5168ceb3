namespace Client;

/// <summary>Waits for the server's response to a request for a room, then calls back once: entered or refused.</summary>
sealed class RoomResponse : IDisposable
{
    readonly GameEnteredEventListener mEntering;
    readonly Action mEntered, mRefused;

    public RoomResponse(Action entered, Action refused)
    {
        mEntered = entered;
        mRefused = refused;
        mEntering = new GameEnteredEventListener(Game, _ => Finish(mEntered));
        Game.RaiseEvent += OnEvent;
    }

    static GameManager Game => GameManager.GetInstance();

    public void Dispose()
    {
        Game.RaiseEvent -= OnEvent;
        mEntering.Dispose();
    }

    void OnEvent(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is DisconnectedEvent or JoinRefusedEvent) Finish(mRefused);
    }

    void Finish(Action callback)
    {
        Dispose();
        callback();
    }
}
