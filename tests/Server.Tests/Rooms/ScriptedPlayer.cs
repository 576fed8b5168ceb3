using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Tests.Rooms;

/// <summary>A client without graphics that a test controls. It knows only what the server has sent.</summary>
sealed class ScriptedPlayer
{
    /// <summary>Kind of a request to join: the player has typed the code of the room.</summary>
    const byte kFoundByCode = 1;

    readonly RealtimeClient mClient = new();
    readonly AcsEventSystem mEvents = new();
    readonly GameData mClassic = new();
    readonly TestTime mTime;
    RoomHandle? mRoom;

    /// <param name="token">Token of the session. If null, the name is used, as made-up accounts expect it.</param>
    /// <param name="time">Clock of the server; null for real time.</param>
    public ScriptedPlayer(string name, int port, string thumbprint, string? token = null, TestTime? time = null)
    {
        Name = name;
        mTime = time ?? TestTime.Real;
        mClassic.MyProfile.OstraEngineId = TestAccounts.IdOf(name);
        mClient.Connection += (connected, why) =>
        {
            if (!connected) LostBecause = why;
            else mClient.Login(name, password: "", RoomSignIn.ZONE, new KeyValues(capacity: 1).PutUtf(Profile.OSTRA_ENGINE_TOKEN, token ?? name));
        };
        mClient.ConnectionLost += reason => LostBecause = reason;
        mClient.LoginError += reason => LostBecause = reason;
        // The server sends this event before the room's state. So a test that has seen the state can send messages to the room.
        mClient.RoomJoined += room => mRoom = room;
        mClient.ExtensionResponse += Hear;
        mEvents.ActorCompUpdated += (_, e) => Changed.Add((e.actorId, e.CompUpdated));
        mEvents.ActorCompAdded += (_, e) => Changed.Add((e.ActorId, e.CompAdded));
        mClient.Connect(new RealtimeSettings("127.0.0.1", port, c => c.Thumbprint == thumbprint));
    }

    /// <summary>Signs in, and tries again if the connection is lost before the server has answered.</summary>
    public static Task<ScriptedPlayer> EnterAsync(
        string name, int port, string thumbprint, string? token = null, TestTime? time = null, Action<string, Vector2>? carry = null) =>
        Persistence.UntilLinked(async () =>
        {
            var player = new ScriptedPlayer(name, port, thumbprint, token, time) { Carry = carry };
            await player.Until(() => player.IsSignedIn || player.LostBecause is not null, "signed in");
            return (player, LostBecause: player.IsSignedIn ? null : player.LostBecause);
        });

    public string Name { get; }

    /// <summary>Id of the player in actor-component rooms. Classic rooms use <see cref="TestAccounts.IdOf"/>.</summary>
    public string Id => Name.ToUpperInvariant();
    public bool IsSignedIn { get; private set; }
    /// <summary>Why the connection was lost or refused; null as long as it wasn't.</summary>
    public string? LostBecause { get; private set; }
    public ErrorCode JoinError { get; private set; }
    /// <summary>Number of refused requests to enter a room.</summary>
    public int TurnedAway { get; private set; }
    /// <summary>Why the player last had to leave a room.</summary>
    public LeaveGameReason Evicted { get; private set; }
    /// <summary>State of the room if it is an actor-component room.</summary>
    public State? State { get; private set; }

    /// <summary>State of the player's last classic room.</summary>
    public Game? Classic => mClassic.Game;

    /// <summary>Code of the room in which the player's party meets again after the match. A public room sends it when a player joins the party there.</summary>
    public string? FriendsMeetAt { get; set; }
    /// <summary>Names of all received messages, except for the changed positions of actor-component rooms.</summary>
    public List<string> Heard { get; } = [];

    /// <summary>Called with each message before this client handles it.</summary>
    public Action<string, KeyValues>? BeforeMessage { get; set; }

    /// <summary>Chat messages, emotes and pings that were received in actor-component rooms.</summary>
    public List<KeyValues> Said { get; } = [];
    public List<(string Actor, Comp Comp)> Changed { get; } = [];

    /// <summary>Returns the last matching component that was added or changed, even if the room has removed it since.</summary>
    public T? Last<T>(Predicate<T> isMeant) where T : CompData => Changed.Select(c => c.Comp.Data).OfType<T>().LastOrDefault(d => isMeant(d));

    public bool IsLedBy(ScriptedPlayer host)
    {
        bool leadsClassicRoom = Classic?.Host?.Id == TestAccounts.IdOf(host.Name);
        bool leadsActorRoom = State is not null && Game.FindOne<Host>(Types.HOST)?.HostId == host.Id;
        return leadsClassicRoom || leadsActorRoom;
    }

    public Actor Game => State.FindOne(Types.GAME, Ids.GAME)!;
    public Actor? Me => State.FindOne(Types.PLAYER, Id);
    public GeneralSettings Settings => Game.FindOne<GeneralSettings>(Types.GENERAL_SETTINGS)!;
    public string RoomStatus => StatusOf(Ids.GAME);
    public string MatchStatus => StatusOf(Ids.PUMBLE_WAR_STATUS);
    public string Squad => SquadOf(Id);

    public string StatusOf(string id) => State.FindOne(Types.GAME, Ids.GAME)?.FindOne<Status>(Types.STATUS, id)?.CurrentStatus ?? "";
    public string SquadOf(string player) => State.FindOne(Types.PLAYER, player)?.FindOne<PlayerIds>(Types.PLAYER_IDS)?.SquadId ?? "";
    public int Score(string squad) => State.FindOne(Types.SQUAD, squad)?.FindOne<ScoreComp>(Types.SCORE)?.Score ?? 0;
    public int HealthOf(string player) => State.FindOne(Types.PLAYER, player)?.FindOne<PlayerHealth>(Types.PLAYER_HEALTH)?.health ?? 0;
    public bool IsKilled(string player) => State.FindOne(Types.PLAYER, player)?.FindOne<PlayerStats>(Types.PLAYER_STATS)?.isKilled ?? false;

    public Vector2 PositionOf(string player)
    {
        var at = State.FindOne(Types.PLAYER, player)?.FindOne<PWPlayerPosition>(Types.CAPTURE_THE_FLAG_PLAYER_POSITION);
        return at is null ? default : new Vector2(at.x / 1000f, at.y / 1000f);
    }

    public IEnumerable<string> Enemies => State.FindAll(Types.PLAYER).Select(a => a.Id.Text).Where(id => SquadOf(id) != Squad);

    /// <summary>Bots that this client has to control.</summary>
    public IEnumerable<string> MyBots => State.FindAll(Types.PLAYER).Where(IsMyBot).Select(a => a.Id.Text);

    bool IsMyBot(Actor player)
    {
        if (player.FindOne<BotComp>(Types.BOT) is null) return false;
        Actor? squad = State.FindOne(Types.SQUAD, SquadOf(player.Id));
        return squad.FindOne<SquadOwner>(Types.SQUAD_COMP_OWNER)?.pid == Id;
    }

    /// <summary>Waits until something happens, and handles all messages meanwhile. Throws if it doesn't happen.</summary>
    /// <param name="what">What the player should be by then, such as "in the room". It is part of the error message.</param>
    /// <param name="seconds">Timeout in seconds at normal speed. If the server's clock runs faster, more time passes there.</param>
    public async Task Until(Func<bool> happens, string what, double seconds = 200)
    {
        if (!await mTime.Until(HasHappened, seconds))
            throw new TimeoutException($"{Name}: not {what}; room {RoomStatus}, match {MatchStatus}, lost: {LostBecause}, "
                + $"heard last: {string.Join(' ', Heard.TakeLast(12))}");

        bool HasHappened()
        {
            mClient.ProcessEvents();
            return happens();
        }
    }

    /// <summary>Handles the messages that have arrived.</summary>
    public void Listen() => mClient.ProcessEvents();

    /// <summary>Reports to the server that the player's account has changed.</summary>
    public void TellOfRecord() => mClient.SendToZone(ZoneSendCommands.UPDATE_PLAYERGAME, new KeyValues());

    public void QuickPlay(string eventId) => mClient.SendToZone(ZoneSendCommands.QUICK_GAME, new KeyValues().PutUtf(RequestKeys.EVENT_ID, eventId));

    public void QuickPlay(GameMode mode) => mClient.SendToZone(ZoneSendCommands.QUICK_GAME, new KeyValues().PutByte(RequestKeys.MODE, (byte)mode));

    public void HostGame(GameMode mode) => mClient.SendToZone(ZoneSendCommands.HOST_GAME, new KeyValues().PutByte(RequestKeys.MODE, (byte)mode));

    public void HostGame(string eventId) => mClient.SendToZone(ZoneSendCommands.HOST_GAME, new KeyValues().PutUtf(RequestKeys.EVENT_ID, eventId));

    /// <param name="friend">ID of the player whom this one follows.</param>
    public void Join(string code, JoinAs joinAs = JoinAs.PLAYER_THEN_SPECTATOR, bool again = false, string friend = "") =>
        mClient.SendToZone(again ? ZoneSendCommands.REJOIN_GAME : ZoneSendCommands.JOIN_GAME,
            new KeyValues().PutUtf(RequestKeys.CODE, code).PutByte("type", kFoundByCode).PutByte("as", (byte)joinAs).PutUtf("data", friend));

    /// <summary>Joins the party by the code of a room that may have closed by now.</summary>
    public void MeetAgain(string code, string eventId) => mClient.SendToZone(ZoneSendCommands.JOIN_GAME, new KeyValues()
        .PutUtf(RequestKeys.CODE, code).PutByte("as", (byte)JoinAs.PLAYER_THEN_SPECTATOR)
        .PutByte(RequestKeys.MODE, (byte)GameMode.NONE).PutUtf(RequestKeys.EVENT_ID, eventId));

    public void Send(string command, KeyValues data)
    {
        if (mRoom is null) throw new InvalidOperationException($"{Name} is in no room, and can't send {command}");
        mClient.SendToRoom(command, data, mRoom);
    }

    /// <summary>Sends a made-up message, as a modified client could.</summary>
    public void Send(in Frame message)
    {
        // Messages for a room have a number. For all others it is 0.
        if (message.Number == 0) mClient.SendToZone(message.Name, message.Data!);
        else Send(message.Name, message.Data!);
    }

    public void SendComponent(string type, CompData data, string? bot = null)
    {
        if (bot is null) Send(AcsContract.COMPUPDATE, StateHelper.CompToSFS(new Comp { Type = type, Id = Id, Data = data }));
        else Send(AcsContract.ACTORCOMPUPDATE, StateHelper.ActorCompToSFS(new ActorComp { Type = type, Id = bot, Ai = bot, Data = data }));
    }

    public void Act(string action, KeyValues data, string? bot = null)
    {
        KeyValues command = new KeyValues().PutUtf(RequestKeys.ACTION_TYPE, action).PutObject(RequestKeys.ACTION_DATA, data);
        if (bot is not null) command.PutUtf(RequestKeys.ACTOR_ID, bot);
        Send(RoomSendCommands.ACTION_COMMAND, command);
    }

    /// <summary>Moves a character on the server, as no client could.</summary>
    public Action<string, Vector2>? Carry { get; set; }

    /// <summary>Reports the player's position. The first report in a match tells the server that the client has loaded the scene.</summary>
    public void ReportLoaded() => Walk(PositionOf(Id));

    /// <summary>
    /// Reports a new position of the player or one of their bots. If it is more than 1 unit away, <see cref="Carry"/> first moves the character there on the
    /// server, so that the test needn't wait for the walk.
    /// </summary>
    public void Walk(Vector2 to, string? bot = null)
    {
        string character = bot ?? Id;
        if (Vector2.Distance(PositionOf(character), to) > 1) Carry?.Invoke(character, to);
        Actor? actor = State.FindOne(Types.PLAYER, character);
        if (actor.FindOneComp(Types.CAPTURE_THE_FLAG_PLAYER_POSITION, actor!.Id) is not { Index: { } index }) return;
        var comps = new SortedList<sbyte, Comp>
        {
            [index] = new Comp
            {
                Type = Types.CAPTURE_THE_FLAG_PLAYER_POSITION,
                // "ifr" means that the character faces right.
                Data = new PWPlayerPosition { x = Thousandths.From(to.X), y = Thousandths.From(to.Y), ifr = true, playerSpeed = 1000 },
            },
        };
        if (bot is null)
        {
            // The highest index comes first, in a byte of its own.
            var bytes = new byte[1 + StateHelper.InlineCompsToByteSize(comps)];
            StateHelper.InlineCompsToByte(comps, bytes, offset: 0);
            Send(AcsContract.INLINE_COMPUPDATE, new KeyValues(capacity: 1).PutBytes("x", bytes));
            return;
        }
        var moved = new InlineDiffState { Actors = { [actor.Index!.Value] = new InlineActor { Comps = comps } } };
        Send(AcsContract.INLINE_ACTORCOMPUPDATE, new KeyValues(capacity: 1).PutBytes("x", StateHelper.InlineDiffStateToByte(moved)));
    }

    public void Shoot(string victim, string? bot = null)
    {
        int slot = State.FindOne(Types.PLAYER, bot ?? Id)?.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON)?.Slot ?? 0;
        // The server doesn't check where a shot is drawn, so any position will do.
        Act(ActionCommandTypes.BULLET_FIRE, new WeaponAnimation { dirx = 1000 }.ToSFS().PutInt("ty", slot), bot);
        Act(ActionCommandTypes.BULLET_HIT, new BulletHit { vid = victim }.ToSFS(), bot);
    }

    /// <summary>Does one step of a fight: the player and their bots revive friends who are down, run to the nearest rival and shoot.</summary>
    public void Brawl()
    {
        const float kCloseEnough = 4, kStepLength = 3, kShootingDistance = 8;
        // Includes players who are down.
        List<string> remaining = [.. State.FindAll(Types.PLAYER).Select(a => a.Id.Text).Where(id => !IsKilled(id) && !IsOut(id))];
        foreach (string fighter in MyBots.Append(Id).Where(remaining.Contains).ToList())
        {
            string? bot = fighter == Id ? null : fighter;
            string squad = SquadOf(fighter);
            if (IsDown(fighter)) continue;
            string? downedFriend = remaining.Find(id => id != fighter && SquadOf(id) == squad && IsDown(id));
            if (downedFriend is not null)
            {
                Walk(PositionOf(downedFriend), bot);
                // The fighter moves on below, so the revival only succeeds if the friend lies nearby.
                Act(ActionCommandTypes.REVIVE_PLAYER, new KeyValues(capacity: 1).PutUtf("dp", downedFriend), bot);
            }
            IEnumerable<string> enemies = remaining.Where(id => SquadOf(id) != squad);
            string? enemy = enemies.MinBy(id => Vector2.Distance(PositionOf(id), PositionOf(fighter)));
            if (enemy is null) continue;
            Vector2 way = PositionOf(enemy) - PositionOf(fighter);
            Vector2 step = way.Length() > kCloseEnough ? Vector2.Normalize(way) * kStepLength : Vector2.Zero;
            Walk(PositionOf(fighter) + step, bot);
            if (way.Length() < kShootingDistance) Shoot(enemy, bot);
        }
    }

    public bool IsDown(string player) => State.FindOne(Types.PLAYER, player)?.FindOne<DownComp>(Types.PLAYER_DOWN)?.isDown ?? false;
    public bool IsOut(string player) => State.FindOne(Types.PLAYER, player)?.FindOne<EliminatedComp>(Types.ELIMINATED)?.Eliminated ?? false;

    /// <summary>True from when the client has entered a room until it asks to leave.</summary>
    public bool IsInRoom => mRoom is not null;

    public void LeaveRoom()
    {
        if (mRoom is not null) mClient.LeaveRoom(mRoom);
        mRoom = null;
        State = null;
    }

    public void Disconnect() => mClient.Disconnect();
    /// <summary>Breaks the connection without telling the server, as a lost network would.</summary>
    public void Cut() => mClient.Cut();

    void Hear(string command, KeyValues data)
    {
        if (command != AcsContract.SILENT_DIFF) Heard.Add(command);
        BeforeMessage?.Invoke(command, data);
        bool addsPlayers = command != RoomHandleCommands.GAME_POSITIONS_UPDATED;
        if (data.GetObject(ResponseKeys.GAME) is { } game) mClassic.DiffUpdateGame(data.GetBool(ResponseKeys.RESET_GAME), game, addsPlayers);
        switch (command)
        {
            case ZoneHandleCommands.SIGNIN_SUCCESS: IsSignedIn = true; break;
            case ZoneHandleCommands.JOINGAME_FAILED:
                JoinError = (ErrorCode)data.GetByte(ResponseKeys.ERROR);
                TurnedAway++;
                break;
            case RoomHandleCommands.EVICT_PLAYER:
                Evicted = (LeaveGameReason)data.GetObject(ResponseKeys.EVENT_DATA)!.GetByte(ResponseKeys.LEAVE_GAME_REASON);
                State = null;
                break;
            case RoomHandleCommands.FRIENDS: FriendsMeetAt = data.GetText(RequestKeys.CODE); break;
            case RoomHandleCommands.PLAYER_LEFT:
                string? left = data.GetObject(ResponseKeys.EVENT_DATA)!.GetText(ResponseKeys.PLAYER_ID);
                mClassic.Game!.PlayersInclGameEnd!.RemoveAll(p => p.Id == left);
                break;
            case AcsContract.CHAT or AcsContract.RELAY_ANIMATION or AcsContract.PING_MSG: Said.Add(data); break;
            case AcsContract.SILENT_DIFF:
                if (State is not null) StateHelper.UpdateStateWithInline(State, data.GetBytes("x"));
                break;
            case AcsContract.FULLGAME:
                State = new State();
                StateHelper.UpdateStateWithDiff(State, StateHelper.DiffStateFromSFS(data), events: null);
                State.ReComputeCache(Id);
                break;
            default:
                if (AcsContract.STATE_DIFF_CMDS.Contains(command) && State is not null)
                    StateHelper.UpdateStateWithDiff(State, StateHelper.DiffStateFromSFS(data), mEvents);
                break;
        }
    }
}
