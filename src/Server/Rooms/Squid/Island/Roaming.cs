using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>
/// The time on the island before each round. Both squads do their tasks and collect items. Once a squad is ready, it may press the buzzer.
/// </summary>
public sealed class Roaming
{
    const string kSpawnPoints = "listPlayerSpawn";

    readonly IslandMatch mMatch;
    readonly TaskBook mWords;
    /// <summary>Least number of seconds that a player needs for each mini-game.</summary>
    readonly Dictionary<QZMiniTasks, double> mMinSeconds;
    readonly WalkCheck mFooting;
    readonly Islanders mBots;
    readonly List<Thing> mThings = [];

    /// <summary>
    /// Number of the next set of tasks. It starts at random, so that matches don't always begin with the same tasks, and goes on from round to round.
    /// </summary>
    int mNextSet;

    public Roaming(IslandMatch match)
    {
        mMatch = match;
        Map = MapLayout.Load(Path.Combine(match.Room.World.Content.Folder, "maps"), match.Room.Plan.Map.ToString());
        mWords = new TaskBook(match.Room.World.Content);
        mMinSeconds = match.Room.World.Content.Rules.Read<ChoreRules>().Least;
        mFooting = new WalkCheck(Map);
        mBots = new Islanders(match, this);
        // There are as many cookies as marbles.
        int itemCount = 2 * Rules.Tasks.Items;
        foreach (MapItemScript place in Map.Items.OrderBy(_ => Chance.Next()).Take(itemCount)) mThings.Add(new Thing(place));
        mNextSet = Chance.Next(Rules.Tasks.Sets.Count);
    }

    public MapLayout Map { get; }
    public IReadOnlyList<Thing> Things => mThings;

    IslandRules Rules => mMatch.Rules;
    Random Chance => mMatch.Room.World.Chance;
    DateTimeOffset Now => mMatch.Room.World.Now;

    /// <summary>Gives each squad the spawn points on its own side of the buzzer.</summary>
    public void ShareOutPlaces()
    {
        float middle = Map.Bell.Box.Middle.X;
        ILookup<bool, int> spawnsByIsLeft = Map.Spawns[kSpawnPoints].Index().ToLookup(spawn => spawn.Item.X < middle, spawn => spawn.Index);
        foreach (IslandSquad squad in mMatch.Squads)
        {
            bool isLeft = squad.Role == PlayerRole.PUMBLE;
            foreach (var (member, spawn) in squad.Members.Zip(spawnsByIsLeft[isLeft])) member.Seat.Spawn = spawn;
        }
    }

    /// <summary>Gives both squads new tasks, puts all items back, and moves everybody to their spawn points.</summary>
    public void Deal()
    {
        foreach (var (index, thing) in mThings.OrderBy(_ => Chance.Next()).Index())
        {
            thing.Kind = index % 2 == 0 ? MapItemType.COOKIE : MapItemType.MARBLE;
            thing.IsTaken = false;
        }
        foreach (var (index, squad) in mMatch.Squads.Index())
        {
            int set = (index + mNextSet) % Rules.Tasks.Sets.Count;
            // The squad with the first set also collects cookies, the other one marbles. The rules list the two collecting tasks in this order.
            MapItemType item = set == 0 ? MapItemType.COOKIE : MapItemType.MARBLE;
            var (collectingTask, needed) = Rules.Tasks.Collect.ElementAt(set);
            squad.Tasks.Clear();
            squad.Tasks.AddRange(Rules.Tasks.Sets[set].Select(id => Make(id, MapItemType.NONE, needed: 1)));
            squad.Tasks.Add(Make(collectingTask, item, needed));
        }
        mNextSet++;
        Vector2[] places = Map.Spawns[kSpawnPoints];
        foreach (Contestant who in mMatch.Present)
        {
            // Clients find the spawn point in the same way.
            Vector2 place = places[who.Seat.Spawn % places.Length];
            // Everybody faces x = 0, as in the client.
            who.Stand(place, Pose.Stands, place.X < 0 ? Direction.RIGHT : Direction.LEFT);
            who.Seat.Walker.Restart();
        }
    }

    public void Begin() => mBots.Begin();

    public void Step() => mBots.Step();

    public bool ReceiveMove(ClassicSeat seat, Position to) => mFooting.WalkTowards(seat, to, mMatch.WalkSpeed);

    public bool Receive(Contestant sender, string command, KeyValues data)
    {
        IslandTask? task = mMatch.SquadOf(sender).Tasks.Find(t => t.Id == data.GetText(RequestKeys.TASK_ID));
        switch (command)
        {
            case RoomSendCommands.START_TASK:
                if (task is not null) Start(sender, task);
                return true;
            case RoomSendCommands.COMPLETE_TASK:
                if (task is not null && IsAt(sender, task.Id, Rules.Reach.Use) && HasWorked(sender, task)) Complete(sender, task);
                return true;
            case RoomSendCommands.FAIL_TASK:
                task?.Started.Remove(sender);
                return true;
            case RoomSendCommands.COLLECT_ITEM:
                Collect(sender, data.GetInt(MapItem.LOCATION_ID));
                return true;
            case RoomSendCommands.EMERGENCY_MEETING:
                Press(sender);
                return true;
            default: return false;
        }
    }

    public void Start(Contestant who, IslandTask task)
    {
        if (task is not { IsGame: true, IsDone: false } || !IsAt(who, task.Id, Rules.Reach.Use)) return;
        // A player who starts another mini-game has left the last one to their squad.
        foreach (IslandTask other in mMatch.SquadOf(who).Tasks) other.Started.Remove(who);
        // The message may have been delayed, so the player may have begun earlier.
        task.Started[who] = mMatch.Room.World.BeganAt(who.Seat.Visitor);
    }

    /// <summary>Whether the player has played the mini-game for long enough to have finished it.</summary>
    bool HasWorked(Contestant who, IslandTask task)
    {
        if (!task.Started.TryGetValue(who, out DateTimeOffset since)) return false;
        var game = (QZMiniTasks)Place(task.Id).Game!;
        return (Now - since).TotalSeconds >= mMinSeconds[game];
    }

    public void Complete(Contestant who, IslandTask task)
    {
        if (!mMatch.IsRoaming || !task.IsGame || task.IsDone) return;
        task.IsDone = true;
        mMatch.CountTask(who);
        AnnounceCompleted(task, by: who);
    }

    public void Collect(Contestant who, int locationId)
    {
        if (!mMatch.IsRoaming || mThings.Find(t => t.Id == locationId) is not { IsTaken: false } thing) return;
        IslandSquad squad = mMatch.SquadOf(who);
        if (squad.Tasks.Find(t => t.Item == thing.Kind) is not { IsDone: false } task) return;
        if (Vector2.Distance(who.Place + Feet.ToMiddle, thing.At) > Rules.Reach.Item + Rules.Reach.Delay) return;
        thing.IsTaken = true;
        task.Gatherers.Add(who);
        task.Collected++;
        task.IsDone = task.Collected >= task.Needed;
        KeyValues about = new KeyValues(capacity: 1).PutObject(ResponseKeys.ITEM, thing.Describe());
        KeyValues island = squad.Put(new KeyValues(capacity: 2), task).PutObjects(SquidIslandData.ITEMS, [thing.Describe()]);
        mMatch.Room.Tell(RoomHandleCommands.SQUID_ISLAND_DATA_UPDATED, about, IslandChanges(island));
        if (!task.IsDone) return;
        foreach (Contestant gatherer in task.Gatherers) mMatch.CountTask(gatherer);
        AnnounceCompleted(task, by: who);
    }

    public void Press(Contestant who)
    {
        if (mMatch.IsRoaming && mMatch.SquadOf(who).IsReady && IsAt(who, TaskRoomData.kBell, Rules.Reach.Emergency)) mMatch.Buzz(who);
    }

    /// <summary>The object on the map that belongs to a task.</summary>
    public TaskRoomData Place(string task) => Map.Usables.First(usable => usable.TaskId == task);

    /// <summary>
    /// Whether the player is near enough to use the object. The distance is measured as in the client, with some tolerance for slow connections.
    /// </summary>
    public bool IsAt(Contestant who, string task, float reach) =>
        Place(task).Box.ReachFrom(who.Place + Feet.ToMiddle) <= reach + Rules.Reach.Delay;

    public void Describe(KeyValues island)
    {
        foreach (IslandSquad squad in mMatch.Squads) squad.Put(island, squad.Tasks);
        island.PutObjects(SquidIslandData.ITEMS, mThings.Select(t => t.Describe()));
    }

    static KeyValues IslandChanges(KeyValues island) => new KeyValues(capacity: 1).PutObject(Game.SQUID_ISLAND_DATA, island);

    /// <summary>Reports to everybody in the room that a squad has completed a task.</summary>
    /// <param name="by">The player who did the last part of it.</param>
    void AnnounceCompleted(IslandTask task, Contestant by)
    {
        KeyValues about = ClassicRoom.AboutPlayer(by.Seat).PutUtf(ResponseKeys.TASK_ID, task.Id).PutByte(ResponseKeys.TASK_TYPE, (byte)TaskType.SHORT);
        KeyValues island = mMatch.SquadOf(by).Put(new KeyValues(capacity: 1), task);
        mMatch.Room.Tell(RoomHandleCommands.TASK_COMPLETED, about, IslandChanges(island));
    }

    IslandTask Make(string id, MapItemType item, int needed)
    {
        var (room, what) = mWords.Of(id);
        return new IslandTask { Id = id, Room = room, What = what, Item = item, Needed = needed };
    }

    /// <summary>One cookie or marble on the island.</summary>
    public sealed class Thing(MapItemScript place)
    {
        public int Id { get; } = place.LocationId;
        public Vector2 At { get; } = place.At;
        public MapItemType Kind { get; set; }
        public bool IsTaken { get; set; }

        public KeyValues Describe() => new KeyValues(capacity: 3).PutInt(MapItem.LOCATION_ID, Id)
            .PutByte(MapItem.ITEM_TYPE, (byte)Kind).PutBool(MapItem.COLLECTED, IsTaken);
    }
}
