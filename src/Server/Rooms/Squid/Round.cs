using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Task = Protocol.Rooms.Classic.Task;

namespace Server.Rooms.Squid;

/// <summary>
/// Base class for the rounds of playground and island, each with the server's rules for one game. A round can be played on a stage anywhere in the world.
/// </summary>
public abstract class Round
{
    readonly RoundKind mKind;
    readonly MapLayout mStage;

    protected Round(IRoundHost host, IEnumerable<Contestant> players, SquidGameType kind)
    {
        Host = host;
        Kind = kind;
        mKind = host.Rounds.Kinds[$"{kind}"];
        Players = [.. players.OrderBy(p => p.Seat.Spawn)];
        mStage = MapLayout.Load(Path.Combine(World.Content.Folder, "maps"), mKind.Stage);
        foreach (Contestant player in Players)
        {
            player.HasPassed = player.HasFailed = false;
            player.Team = "";
            player.Seat.CustomData = null;
            // The round moves the player to the stage, but late messages may still contain the old position.
            player.Seat.Walker.Restart();
        }
    }

    public SquidGameType Kind { get; }
    public double Seconds => mKind.Seconds;

    /// <summary>Seconds that players need to prepare, in addition to those before any round.</summary>
    public virtual double ExtraPreparation => 0;

    /// <summary>Everybody who has entered the round.</summary>
    public IReadOnlyList<Contestant> Players { get; }
    public IEnumerable<Contestant> Running => Players.Where(IsStillPlaying);
    public IEnumerable<Contestant> Through => Players.Where(p => p.IsIn && p.HasPassed);

    /// <summary>Players who stay in the match after the round, once <see cref="End"/> has decided that.</summary>
    public virtual IEnumerable<Contestant> Staying => Players.Where(p => p.IsIn);
    public virtual bool IsOver => !Running.Any() || Through.Count() >= Places;

    /// <summary>Number of players who may pass.</summary>
    public virtual int Places => Host.Places;

    protected IRoundHost Host { get; }
    protected ClassicRoom Room => Host.Room;
    protected RoomWorld World => Host.Room.World;
    protected Random Chance => World.Chance;
    protected DateTimeOffset Now => World.Now;
    protected MapLayout Stage => mStage;
    protected DateTimeOffset Began { get; private set; }

    /// <summary>Seconds since the round began.</summary>
    protected double Elapsed => (Now - Began).TotalSeconds;

    /// <summary>Factor for the time that bots take, which is lower while they hurry.</summary>
    protected double BotTimeFactor => Host.IsHurried ? Host.Bots.Hurry : 1;

    /// <summary>Converts a position of the stage's layout to one in the world.</summary>
    protected Vector2 InWorld(Vector2 place) => place + Host.StageOf(Kind);

    /// <summary>Position in the world of a spawn point or object on the stage.</summary>
    protected Vector2 Spot(string name)
    {
        if (mStage.Spawns.TryGetValue(name, out Vector2[]? spots)) return InWorld(spots[0]);
        return InWorld(mStage.Objects.First(o => o.Name == name).At);
    }

    /// <summary>Prepares the round, and puts everybody at their starting places.</summary>
    public abstract void PutAtStart();

    public virtual void Begin() => Began = Now;

    public abstract void Step();

    /// <summary>Handles the command of a player who is still in. Returns true if nothing is left to do for the room.</summary>
    public virtual bool Receive(Contestant sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.COMPLETE_TASK:
                if (data.GetText(RequestKeys.TASK_ID) == mKind.Task && IsStillPlaying(sender) && HasDone(sender)) Pass(sender);
                return true;
            case RoomSendCommands.START_TASK or RoomSendCommands.FAIL_TASK: return true;
            // Players can only report that they themselves are eliminated.
            case RoomSendCommands.KILL:
                if (data.GetText(RequestKeys.PLAYER_ID) == sender.Id && !sender.HasPassed) GiveUp(sender);
                return true;
            default: return false;
        }
    }

    protected static bool IsStillPlaying(Contestant who) => who is { IsIn: true, HasPassed: false, HasFailed: false };

    /// <summary>Lets a player fail for good. The playground eliminates them, and on the island they can't pass this round any more.</summary>
    protected void Lose(Contestant who, KillReason reason, Contestant? by = null)
    {
        who.HasFailed = true;
        Host.Fail(who, reason, by);
    }

    /// <summary>Eliminates a player on the playground. On the island this does nothing: as long as the round lasts, the player may try again.</summary>
    protected void EliminateOnPlayground(Contestant who, KillReason reason, Contestant? by = null) => Host.Fail(who, reason, by);

    /// <summary>Whether the player has really done what the round asks for, as their client claims.</summary>
    protected abstract bool HasDone(Contestant who);

    /// <summary>Called when the player's own client reports that they have failed. Unless a round overrides this, the report is believed.</summary>
    protected virtual void GiveUp(Contestant who) => EliminateOnPlayground(who, KillReason.BYSELF);

    /// <inheritdoc cref="ClassicMatch.ReceiveMove"/>
    public abstract bool ReceiveMove(Contestant who, Position to);

    /// <summary>Does what <see cref="ReceiveMove"/> does, but for a player who no longer takes part. They may go anywhere on the stage.</summary>
    public bool ReceiveGhostMove(Contestant ghost, Position to, float speed)
    {
        MapBox area = mStage.Fence ?? mStage.Bounds;
        bool isOnStage = area.Contains(WalkCheck.PlaceOf(to) - Host.StageOf(Kind));
        return isOnStage && WalkTowards(ghost, to, speed);
    }

    /// <summary>
    /// Lets the player walk towards a position, in a straight line, since no stage has walls. Returns true if they can have arrived by now: the room then moves
    /// them there. Otherwise, this moves them as far as they can have come.
    /// </summary>
    protected static bool WalkTowards(Contestant who, Position to, float speed) => who.Seat.WalkTowards([who.Place, WalkCheck.PlaceOf(to)], to, speed);

    /// <summary>Does what <see cref="ReceiveMove"/> does in rounds where players can only walk once they have passed or failed.</summary>
    protected bool ReceiveMoveIfDone(Contestant who, Position to)
    {
        bool isDone = who.HasPassed || who.HasFailed;
        return isDone && ReceiveGhostMove(who, to, Host.WalkSpeed);
    }

    /// <summary>
    /// Ends the round, and decides about the players who are still playing. Unless the kind of round says otherwise, the
    /// playground eliminates them. Some rounds let them pass, or let them fail only during the cut scene.
    /// </summary>
    /// <returns>Seconds that clients need to show who has failed.</returns>
    public virtual double End(bool isTimeUp)
    {
        List<Contestant> late = [.. Running];
        foreach (Contestant who in late) EliminateOnPlayground(who, isTimeUp ? KillReason.BYTIME : KillReason.BYWINNER);
        return late.Count > 0 ? Host.Rounds.Falls : 0;
    }

    /// <summary>Called when the cut scene begins.</summary>
    public virtual void PlayCutScene()
    {
    }

    /// <summary>Length of the cut scene in seconds.</summary>
    public virtual double CutScene => Host.Rounds.CutScene;

    public virtual void Left(Contestant who)
    {
    }

    /// <summary>Adds to the data of the game what all players may know about the round.</summary>
    public virtual void Describe(KeyValues game)
    {
    }

    public KeyValues[] TasksOf(Contestant who) =>
    [
        new KeyValues(capacity: 4).PutUtf(Task.ID, mKind.Task).PutBool(Task.ENABLED, true).PutBool(Task.IS_DONE, who.HasPassed)
            .PutByte(Task.TASK_TYPE, (byte)TaskType.ROYALE),
    ];

    protected KeyValues WithTask(KeyValues about) =>
        about.PutUtf(ResponseKeys.TASK_ID, mKind.Task).PutByte(ResponseKeys.TASK_TYPE, (byte)TaskType.ROYALE);

    protected void Pass(Contestant who)
    {
        who.HasPassed = true;
        who.Passed++;
        Room.Tell(RoomHandleCommands.TASK_COMPLETED,
            WithTask(ClassicRoom.AboutPlayer(who.Seat)),
            ClassicRoom.PlayerChanges(who.Seat.BeginRecord().PutObjects(Player.TASKS, TasksOf(who))));
        Host.Pass(who);
    }

    /// <summary>Sends what a client would report about its player, for a bot or for a player whose client hasn't reported it.</summary>
    protected void Tell(Contestant who, PlayerCustomData custom) => Room.TellCustomData(who.Seat, custom);

    protected double Between(double[] range) => Chance.Between(range);
}
