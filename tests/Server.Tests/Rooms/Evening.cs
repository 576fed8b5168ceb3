using System.Globalization;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>What a room looks like at one moment.</summary>
/// <param name="Number">Position of the room's code among all codes so far, counted from 1; 0 for a public room.</param>
/// <param name="StandsIn">Whether the leader is only a stand-in.</param>
/// <param name="IsDecided">True while the players see who has won.</param>
/// <param name="There">Names of the connected players and spectators.</param>
/// <param name="Players">Names of the connected players, without the spectators.</param>
sealed record RoomView(int Number, string? Leader, bool StandsIn, bool IsDecided, string[] There, string[] Players)
{
    public bool IsPublic => Number == 0;
}

/// <summary>Friends on one server, who do what a text says, such as "Bob comes to 1".</summary>
/// <param name="hostedEvent">ID of the event for which they open rooms.</param>
sealed class Evening(string hostedEvent) : IAsyncDisposable
{
    /// <summary>What a player is doing, as a status code of the chat.</summary>
    const int kOnHomeScreen = 1, kInLobby = 2, kInMatch = 5;

    readonly Dictionary<string, ScriptedPlayer> mPlayers = [];
    readonly List<string> mCodes = [];

    /// <summary>The code by which each player finds the party again.</summary>
    readonly Dictionary<string, string> mLastCode = [];
    TestRooms mRooms = Open();

    /// <summary>
    /// Lets a player do what the words say, or restarts the server. Returns a description of the room in which the player is then, or why the player was
    /// refused.
    /// </summary>
    public async Task<string> Do(string[] words)
    {
        if (words is ["Server", ..])
        {
            TestRooms before = mRooms;
            mRooms = Open(before.Accounts);
            mPlayers.Clear();
            // The clock of the new server must not be behind that of the old one.
            await mRooms.Time.Pass(before.Clock.Steady - mRooms.Clock.Steady);
            await before.DisposeAsync();
            return "";
        }
        ScriptedPlayer who = await Player(words[0]);
        int refusalsBefore = who.TurnedAway;
        // The code from an earlier room must not count for the next one.
        who.FriendsMeetAt = null;
        switch (words[1..])
        {
            case ["opens", ..]: who.HostGame(hostedEvent); break;
            case ["comes", "to", var code]: who.MeetAgain(CodeOf(code), hostedEvent); break;
            case ["is", "called", "to", var code]: who.Join(CodeOf(code)); break;
            case ["seeks", "his", "seat", "in", var code]: who.Join(CodeOf(code), again: true); break;
            case ["follows", var friend]: await Follow(who, friend); break;
            case ["returns"]: await Return(who); break;
            case ["lets", "all", "in"]: await Change(who, settings => settings.IsPublic = true, new UpdateSettings { isPublic = true }); break;
            case ["leaves"]: await GoHome(who); break;
            case ["puts", "out", var whom]: who.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf(whom))); break;
            case ["plays"]: await Play(who); break;
            case ["befriends", var friend]: await Befriend(who, friend); break;
            case ["invites", var guest]: await Invite(who, guest); break;
            case ["leads", "out"]: await LeadOut(who); break;
            case ["waits", "for", "the", "match"]: await Until(isPlaying: true); break;
            case ["begins"]:
                who.Send(RoomSendCommands.START_MATCH, new KeyValues());
                await Until(isPlaying: true);
                break;
            case ["plays", "on"]: await PlayToTheEnd(); break;
            case ["locks"]: await Change(who, settings => settings.LockRoom = true, new UpdateSettings { LockRoom = true }); break;
            case ["unlocks"]: await Change(who, settings => settings.LockRoom = false, new UpdateSettings { LockRoom = false }); break;
            case ["chooses", var eventId]: await Choose(who, eventId); break;
            case ["asks", "in", var friend]: await AskIn(who, friend); break;
            case ["takes", "a", "place"]: TakePlace(who); break;
            case ["loses", "his", "line"]: Disconnect(who); break;
            case ["goes", "out"]:
                await LeadOut(who);
                await PlayToTheEnd();
                break;
            default: throw new ArgumentException(string.Join(' ', words));
        }
        await Pass();
        if (who.TurnedAway > refusalsBefore) return who.JoinError.ToString();
        string outcome = "nobody";
        await Visit(room =>
        {
            if (!IsIn(room, who.Name)) return;
            NoteCodes(room, who);
            string leader = room.HostVisitor?.Account!.Name ?? "nobody";
            outcome = room.IsPublic ? "strangers" : leader;
        });
        // The text gives a new room the number by which later steps call it.
        if (words is [_, "opens", var number]) Assert.Equal(mCodes[^1], CodeOf(number));
        return outcome + Describe(who);
    }

    /// <summary>Remembers the codes that later steps need: that of a private room, and the one by which the player finds the party again.</summary>
    void NoteCodes(Room room, ScriptedPlayer who)
    {
        string? partyCode = room.IsPublic ? who.FriendsMeetAt : room.Code;
        if (partyCode is not null) mLastCode[who.Name] = partyCode;
        if (!room.IsPublic && !mCodes.Contains(room.Code)) mCodes.Add(room.Code);
    }

    /// <summary>Describes what the player's client knows: whether the leader is only a stand-in, and who is still at the results.</summary>
    static string Describe(ScriptedPlayer who)
    {
        bool standsIn = false;
        IEnumerable<string> late = [];
        if (who.State is not null)
        {
            standsIn = who.Game.FindOne<Host>(Types.HOST) is { StandsIn: true };
            late = who.Game.FindOne<MayFollow>(Types.MAY_FOLLOW)?.names ?? [];
        }
        else if (who.Classic is { } room)
        {
            standsIn = room.StandsIn;
            late = room.PlayersInclGameEnd!.Where(player => player.InGameStatus == PlayerInGameStatus.IN_GAME_END)
                .Select(player => player.PlayerAvatar!.DisplayName!).Concat(room.NamesAtResults);
        }
        string description = standsIn ? " for now" : "";
        if (late.Any()) description += " without " + string.Join(' ', late.Order());
        return description;
    }

    public ValueTask DisposeAsync() => mRooms.DisposeAsync();

    string CodeOf(string number) => mCodes[int.Parse(number, CultureInfo.InvariantCulture) - 1];

    /// <summary>Returns all rooms with connected players or spectators.</summary>
    public async Task<List<RoomView>> Look()
    {
        List<RoomView> all = [];
        await Visit(room =>
        {
            bool isDecided = room is ClassicRoom { Status: GameStatus.GAME_END } or ActorRoom { Match: ShortFight { IsDecided: true } };
            bool standsIn = room.HostVisitor is { } host && room.OnlyStandsIn(host.Account!);
            string[] there = [.. room.Visitors.Select(visitor => visitor.Account!.Name)];
            IEnumerable<IRoomGuest> guests = room is ClassicRoom classic ? classic.Seats : ((ActorRoom)room).Occupants;
            string[] players = [.. guests.Where(guest => !guest.IsSpectator).Select(guest => guest.Account.Name).Intersect(there)];
            int number = room.IsPublic ? 0 : mCodes.IndexOf(room.Code) + 1;
            if (there.Length > 0) all.Add(new RoomView(number, room.HostVisitor?.Account!.Name, standsIn, isDecided, there, players));
        });
        return all;
    }

    static TestRooms Open(TestAccounts? before = null) => new(speed: 10, prepare: world =>
    {
        var accounts = (TestAccounts)world.Accounts;
        accounts.Friends = [];
        // Hosts may kick only one player, to test that they still lead when they can't kick any more.
        world.Lobby = world.Lobby with { KickVotes = world.Lobby.KickVotes with { PrivateKicksByHost = 1 } };
        if (before is not null) accounts.Learn(before);
        world.Modes[GameMode.QUORREL] = ModeEntry.OfActors("rumble", (room, onOver) => new ShortFight(room, onOver), "shooter");
        world.Modes[GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new ShortHunt(room));
        world.Modes[GameMode.MURDER_MYSTERY] = ModeEntry.Classic("mystery", room => new ShortHunt(room));
    });

    async Task<ScriptedPlayer> Player(string name)
    {
        if (!mPlayers.ContainsKey(name)) mPlayers[name] = await mRooms.SignInAsync(name);
        return mPlayers[name];
    }

    /// <summary>Lets a second pass in the rooms, and lets all players receive their messages.</summary>
    async Task Pass()
    {
        await mRooms.Seconds(1);
        foreach (ScriptedPlayer player in mPlayers.Values) player.Listen();
    }

    Task Visit(Action<Room> visit) => mRooms.Server.VisitRoomsAsync(visit);

    static bool IsIn(Room room, string name) => room.Visitors.Any(visitor => visitor.Account!.Name == name);

    async Task<bool> IsInARoom(string name)
    {
        bool isThere = false;
        await Visit(room => isThere |= IsIn(room, name));
        return isThere;
    }

    /// <summary>Leaves the room, and reports in the chat that the player is on the home screen and so no longer at the results.</summary>
    async Task GoHome(ScriptedPlayer who)
    {
        who.LeaveRoom();
        // To the chat, players who are still at the results are in a match.
        ChatUser chat = await ChatUser.SignInAsync(mRooms, who.Name, kInMatch);
        chat.Client.SendToZone(ChatCommands.STATUS, new KeyValues().PutInt(ChatCommands.STATUS_CODE, kOnHomeScreen));
    }

    /// <summary>Breaks the player's connection. With their next action, the player signs in again.</summary>
    void Disconnect(ScriptedPlayer who)
    {
        mPlayers.Remove(who.Name);
        who.Cut();
    }

    async Task Befriend(ScriptedPlayer who, string friend)
    {
        // The rooms learn of new friends from the chat, so the friend must be signed in there.
        await ChatUser.SignInAsync(mRooms, friend, kOnHomeScreen);
        await Pass();
        mRooms.Accounts.Befriend(friend, who.Name);
    }

    async Task Invite(ScriptedPlayer who, string guest)
    {
        ChatUser chat = await ChatUser.SignInAsync(mRooms, who.Name, kInLobby);
        chat.SendTo(TestAccounts.IdOf(guest), new KeyValues().PutInt(ChatCommands.MESSAGE_TYPE, ChatCommands.ASKS_TO_PLAY));
    }

    /// <summary>In a room, asks for another match. Otherwise joins the last party or, if there was none, a public room.</summary>
    async Task Return(ScriptedPlayer who)
    {
        if (await IsInARoom(who.Name)) WantAnother(who);
        else if (mLastCode.TryGetValue(who.Name, out string? code)) who.MeetAgain(code, hostedEvent);
        else who.QuickPlay(hostedEvent);
    }

    /// <summary>Joins the room in which a friend is.</summary>
    async Task Follow(ScriptedPlayer who, string friend)
    {
        string code = "";
        await Visit(room =>
        {
            if (IsIn(room, friend)) code = room.Code;
        });
        who.Join(code, friend: TestAccounts.IdOf(friend));
    }

    /// <param name="change">Changes the settings of a classic room.</param>
    /// <param name="update">Settings for an actor-component room.</param>
    async Task Change(ScriptedPlayer host, Action<GameSettings> change, UpdateSettings update)
    {
        if (host.Classic is not { GameSettings: { } known })
        {
            host.SendComponent(Types.UPDATE_SETTINGS, update);
            return;
        }
        GameSettings wanted = known.Clone();
        change(wanted);
        host.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, wanted.ToSFS());
        // The next change starts from the settings that the room sends back.
        await Pass();
    }

    /// <summary>Lets the host turn a spectator into a player, even if the room is locked.</summary>
    async Task AskIn(ScriptedPlayer host, string friend)
    {
        int number = 0;
        await Visit(room =>
        {
            Visitor? guest = room.Visitors.FirstOrDefault(visitor => visitor.Account!.Name == friend);
            if (guest is not null) number = guest.Number;
        });
        if (host.Classic is null) host.SendComponent(Types.JOIN_FRIEND_REQUEST, new JoinFriendRequest { playerId = mPlayers[friend].Id });
        else host.Send(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues().PutInt("suid", number));
    }

    /// <summary>Asks to play instead of watching.</summary>
    static void TakePlace(ScriptedPlayer who)
    {
        if (who.Classic is null) who.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        else who.Send(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues());
    }

    async Task Play(ScriptedPlayer host)
    {
        host.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await PlayToTheEnd();
    }

    /// <summary>Takes the player's party to a public room, if the player leads the party.</summary>
    Task LeadOut(ScriptedPlayer host) => Visit(room =>
    {
        if (room.HostVisitor?.Account!.Name == host.Name) room.Loop.Post(() => room.MoveAll!(room, room.Plan, toPublicRoom: true));
    });

    static void WantAnother(ScriptedPlayer who)
    {
        if (who.Classic is null) who.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        else who.Send(RoomSendCommands.REPLAY, new KeyValues());
    }

    /// <summary>Chooses another event for an actor-component room. The lock stays as it is.</summary>
    Task Choose(ScriptedPlayer host, string eventId) => Visit(room =>
    {
        if (room.HostVisitor?.Account!.Name != host.Name) return;
        host.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = eventId, LockRoom = room.IsLocked });
    });

    async Task PlayToTheEnd()
    {
        await Until(isPlaying: true);
        await Until(isPlaying: false);
    }

    async Task Until(bool isPlaying)
    {
        for (int seconds = 0; ; seconds++)
        {
            bool isAny = false;
            await Visit(room => isAny |= room.IsPlaying);
            if (isAny == isPlaying) return;
            Assert.True(seconds < 200, isPlaying ? "it never began" : "it never ended");
            await Pass();
        }
    }

    /// <summary>Length of a match, and also of the results after it, in seconds.</summary>
    const int kMatchTime = 10;

    sealed class ShortHunt(ClassicRoom room) : ClassicMatch(room)
    {
        public override void Begin()
        {
            Room.SetStatus(GameStatus.IN_PROGRESS, next: GameStatus.GAME_END, kMatchTime);
            Room.Later.After(kMatchTime, () => Room.SetStatus(GameStatus.GAME_END));
            Room.Later.After(2 * kMatchTime, Finish);
        }
    }

    sealed class ShortFight(ActorRoom room, Action onOver) : Match(room)
    {
        public bool IsDecided { get; private set; }

        public override void Begin()
        {
            Room.Later.After(kMatchTime, () =>
            {
                IsDecided = true;
                Room.EndVisits();
            });
            Room.Later.After(2 * kMatchTime, onOver);
        }

        public override void Prepare()
        {
        }

        public override void Step()
        {
        }

        public override void ReceiveComponent(Occupant sender, Occupant actor, string type, string id, KeyValues data)
        {
        }

        public override void ReceiveAction(Occupant sender, Occupant actor, string type, KeyValues data)
        {
        }

        public override void Left(Occupant occupant)
        {
        }

        public override void CleanUp()
        {
        }
    }
}
