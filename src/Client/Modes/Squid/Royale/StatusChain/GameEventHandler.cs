using Protocol.Rooms;

namespace Client;

/// <summary>One of several handlers for the statuses of a round, which are called one after the other.</summary>
public interface IGameStatusHandler
{
    object? Handle(object? request);

    /// <summary>Sets the next handler, and returns it, so that calls can be chained.</summary>
    IGameStatusHandler SetNext(IGameStatusHandler handler);
}

/// <summary>Base class for handlers that show their name after some seconds, then call the next one.</summary>
public abstract class GameEventHandler : Component, IGameStatusHandler
{
    const float kHandOverDelay = 5;

    [Field] Label handlerName = null!;

    IGameStatusHandler? nextHandler;

    [Field] public GameStatus HandlerType;

    protected abstract string Name { get; }

    public virtual IGameStatusHandler SetNext(IGameStatusHandler handler) => nextHandler = handler;

    public virtual void InitHandler()
    {
        handlerName.Text = Name;
        nextHandler?.Handle(request: null);
    }

    public virtual object? Handle(object? request)
    {
        Schedule(InitHandler, kHandOverDelay);
        return request;
    }
}

public sealed class LobbyHandler : GameEventHandler
{
    protected override string Name => "Lobby Handler";
}

public sealed class GameProgressionHandler : GameEventHandler
{
    protected override string Name => "In game handler";
}

public sealed class PlayersLeftHandler : GameEventHandler
{
    protected override string Name => "Display people who have Cleared";
}

public sealed class GameEndHandler : GameEventHandler
{
    protected override string Name => "Common GameEnd Handler";
}
