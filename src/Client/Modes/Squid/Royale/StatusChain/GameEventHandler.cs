using Protocol.Rooms;

namespace Client;

/// <summary>A link of a chain through which a round's statuses pass.</summary>
public interface IGameStatusHandler
{
    object? Handle(object? request);

    /// <summary>Returns the handler given, so that calls can be strung together.</summary>
    IGameStatusHandler SetNext(IGameStatusHandler handler);
}

/// <summary>Shows the name of its status a little after it was handled, and hands over to the next.</summary>
public abstract class GameEventHandler : Component, IGameStatusHandler
{
    const float kHandsOverAfter = 5;

    [Field] Label handlerName = null!;

    IGameStatusHandler? nextHandler;

    [Field] public GameStatus HandlerType;

    protected abstract string Name { get; }

    public virtual IGameStatusHandler SetNext(IGameStatusHandler handler) => nextHandler = handler;

    public virtual void InitHandler()
    {
        handlerName.Text = Name;
        nextHandler?.Handle(null);
    }

    public virtual object? Handle(object? request)
    {
        Schedule(InitHandler, kHandsOverAfter);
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
