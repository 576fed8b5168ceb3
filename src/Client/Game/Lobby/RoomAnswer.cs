namespace Client;

/// <summary>Waits for the one answer to a request for a room: the player is in, or he isn't.</summary>
sealed class RoomAnswer : IDisposable
{
    readonly GameEnteredEventListener mEntering;
    readonly Action mEntered, mRefused;

    public RoomAnswer(Action entered, Action refused)
    {
        (mEntered, mRefused) = (entered, refused);
        mEntering = new GameEnteredEventListener(Game, _ => Tell(mEntered));
        Game.RaiseEvent += OnEvent;
    }

    static GameManager Game => GameManager.GetInstance();

    public void Dispose()
    {
        Game.RaiseEvent -= OnEvent;
        mEntering.Dispose();
    }

    void OnEvent(string sender, CoreEvent? told)
    {
        if (told is DisconnectedEvent or JoinRefusedEvent) Tell(mRefused);
    }

    void Tell(Action answer)
    {
        Dispose();
        answer();
    }
}
