using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>Evenings of friends in rooms of both kinds: who does what and, behind the arrow, who leads him then or why he is refused.</summary>
public class FriendsTests
{
    static readonly string[][] sEvenings =
    [
        // only she doesn't want him
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Dan comes to 1 > KICKED_FROM_GAME", "Cat comes to 1 > Ann", "Cat leaves",
            "Ann plays", "Ann leaves", "Bob leaves", "Dan comes to 1 > KICKED_FROM_GAME", "Bob opens > Bob", "Dan comes to 2 > Bob", "Bob plays",
            "Server", "Dan comes to 2 > Dan for now", "Bob comes to 2 > Bob", "Ann comes to 2 > Ann",
            "Dan leaves", "Dan comes to 2 > KICKED_FROM_GAME", "Ann befriends Dan", "Dan comes to 2 > Ann",
        ],
        // friends, too, come again only when she asks for them
        [
            "Ann befriends Dan", "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Dan comes to 1 > KICKED_FROM_GAME",
            "Bob invites Dan", "Dan comes to 1 > KICKED_FROM_GAME", "Ann invites Dan", "Dan comes to 1 > Ann",
        ],
        // she has played with him again
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens", "Dan comes to 2", "Ann comes to 2 > Ann", "Ann plays",
            "Ann returns > Ann without Bob Dan", "Dan returns > Ann without Bob", "Dan leaves", "Dan comes to 2 > Ann without Bob",
        ],
        // he has played with another friend since, and looks for that one
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens", "Dan is called to 2", "Bob goes out", "Ann opens", "Bob returns > Ann without Dan", "Dan returns > Dan for now",
            "Bob is called to 2 > Bob", "Dan comes to 3 > KICKED_FROM_GAME",
            "Ann comes to 2 > Ann", "Ann puts out Dan", "Ann opens", "Dan comes to 2 > KICKED_FROM_GAME",
        ],
        // who stands in for her does so until she is back, however long he reads
        [
            "Ann opens", "Bob comes to 1", "Cat comes to 1", "Ann leaves", "Bob plays", "Cat returns > Cat for now without Bob", "Bob returns > Bob for now",
            "Bob goes out", "Cat returns > Cat for now without Bob", "Bob returns > Bob for now",
            "Server", "Cat comes to 1 > Cat for now", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann",
        ],
        // before the first match
        [
            "Ann opens", "Dan comes to 1", "Ann puts out Dan",
            "Server", "Dan comes to 1 > KICKED_FROM_GAME", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann",
        ],
        ["Ann opens", "Bob comes to 1", "Server", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann"],
        // another day each calls whom he likes
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Eve is called to 2 > Bob", "Cat is called to 3 > Ann", "Dan is called to 2 > Bob", "Bob leaves", "Bob comes to 2 > Bob",
            "Dan is called to 3 > Ann", "Dan comes to 2 > Bob", "Dan leaves",
            "Ann comes to 2 > Ann", "Ann opens", "Dan is called to 2 > Bob", "Dan leaves", "Dan comes to 2 > Ann",
        ],
        // two rooms at once: each finds back to whom he has played with
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob returns > Bob without Dan", "Dan returns > Bob",
            "Bob goes out", "Bob returns > Bob without Dan", "Dan returns > Bob", "Cat comes to 1 > Ann",
            "Server", "Ann comes to 3 > Ann", "Dan comes to 2 > Dan for now", "Bob comes to 2 > Bob",
        ],
        // then they go over to her: whoever was called by him finds them all
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob is called to 3 > Ann", "Dan is called to 3 > Ann",
            "Eve is called to 2 > Ann", "Dan leaves", "Dan comes to 2 > Ann", "Ann puts out Dan", "Dan comes to 2 > Dan for now",
        ],
        // or she to him
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob returns > Bob without Dan", "Dan returns > Bob",
            "Fay is called to 3 > Ann", "Ann puts out Fay", "Ann is called to 2 > Bob", "Cat leaves",
            "Eve is called to 3 > Bob", "Cat comes to 3 > Bob", "Fay is called to 3 > CODE_NOT_FOUND",
        ],
        // but she never had anything to do with those whom he has left
        [
            "Bob opens", "Dan comes to 1", "Bob plays", "Bob leaves", "Dan leaves", "Ann opens", "Bob is called to 2 > Ann",
            "Eve is called to 1 > CODE_NOT_FOUND", "Dan comes to 1 > Dan for now",
        ],
        // he has only waited with another while she played, and so nobody is left alone
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Ann goes out", "Cat returns > Bob without Ann", "Bob leaves", "Dan leaves",
            "Ann returns > Ann", "Eve is called to 2 > Ann", "Dan comes to 2 > Ann",
        ],
        // she plays alone, and joins them
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Ann goes out", "Ann returns > Ann", "Bob leaves", "Bob comes to 2 > Ann",
        ],
        // he waits alone, and gives it up
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Cat is called to 3 > Ann", "Ann goes out", "Bob leaves", "Ann returns > Ann without Cat", "Dan is called to 2 > Ann without Cat",
        ],
        // she opens hers when he waits for one who still reads
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Dan is called to 2 > Bob",
            "Bob plays", "Bob returns > Bob without Dan", "Ann opens", "Dan returns > Bob", "Ann comes to 2 > Ann",
        ],
        // whoever stood in last doesn't lead in a room of another friend
        [
            "Ann opens", "Cat comes to 1", "Bob comes to 1", "Ann leaves", "Cat plays", "Cat leaves", "Bob leaves",
            "Bob opens > Bob", "Cat comes to 2 > Bob",
        ],
        // one goes among strangers, another waits for whom he has called
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan comes to 3", "Ann puts out Dan", "Ann leads out > strangers",
            "Dan comes to 3 > KICKED_FROM_GAME", "Cat comes to 3 > WAITING_FOR_HOST", "Eve is called to 2 > Bob",
        ],
        // she takes strangers in
        [
            "Ann opens", "Bob comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Ann opens", "Ann lets all in", "Bob comes to 1 > strangers",
            "Eve comes to 1 > strangers",
        ],
    ];

    public static TheoryData<string, int> Evenings
    {
        get
        {
            var all = new TheoryData<string, int>();
            for (int evening = 0; evening < sEvenings.Length; evening++)
                foreach (string place in new[] { "QVTDM", "QVHIDE" }) all.Add(place, evening);
            return all;
        }
    }

    [Theory]
    [MemberData(nameof(Evenings))]
    public async Task Nobody_is_left_out_or_led_by_another_than_the_evening_says(string place, int number)
    {
        await using var evening = new Evening(place);
        List<string> told = [];
        foreach (string line in sEvenings[number])
        {
            string[] parts = line.Split(" > ");
            string outcome = await evening.Do(parts[0].Split(' '));
            told.Add(parts.Length > 1 ? $"{parts[0]} > {outcome}" : line);
        }
        Assert.Equal(sEvenings[number], told);
    }

    sealed class Evening(string place) : IAsyncDisposable
    {
        readonly Dictionary<string, ScriptedPlayer> mPlayers = [];
        readonly List<string> mCodes = [];

        /// <summary>By which each finds back.</summary>
        readonly Dictionary<string, string> mLast = [];
        TestRooms mRooms = Open();

        public async Task<string> Do(string[] words)
        {
            if (words is ["Server", ..])
            {
                TestRooms before = mRooms;
                mRooms = Open(before.Accounts);
                mPlayers.Clear();
                await before.DisposeAsync();
                return "";
            }
            ScriptedPlayer who = await Player(words[0]);
            int refused = who.TurnedAway;
            switch (words[1..])
            {
                case ["opens"]: who.HostGame(place); break;
                case ["comes", "to", var code]: who.MeetAgain(mCodes[code[0] - '1'], place); break;
                case ["is", "called", "to", var code]: who.Join(mCodes[code[0] - '1']); break;
                case ["returns"]: await Return(who); break;
                case ["lets", "all", "in"]: await LetAllIn(who); break;
                case ["leaves"]: await GoHome(who); break;
                case ["puts", "out", var whom]: who.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf(whom))); break;
                case ["plays"]: await Play(who); break;
                case ["befriends", var friend]: await Befriend(who, friend); break;
                case ["invites", var guest]: await Invite(who, guest); break;
                case ["leads", "out"]: await LeadOut(who); break;
                case ["goes", "out"]:
                    await LeadOut(who);
                    await PlayToTheEnd();
                    break;
                default: throw new ArgumentException(string.Join(' ', words));
            }
            await Pass();
            if (who.TurnedAway > refused) return who.JoinError.ToString();
            string outcome = "nobody";
            await Visit(room =>
            {
                if (!room.Visitors.Any(visitor => visitor.Account!.Name == who.Name)) return;
                if (!room.IsPublic) mLast[who.Name] = room.Code;
                if (!room.IsPublic && !mCodes.Contains(room.Code)) mCodes.Add(room.Code);
                outcome = room.IsPublic ? "strangers" : room.Leader?.Account!.Name ?? "nobody";
            });
            return outcome + Told(who);
        }

        /// <summary>What his own program knows: whether that one only stands in, and whom they would leave behind.</summary>
        static string Told(ScriptedPlayer who)
        {
            bool standsIn = who.State is null ? who.Classic is { StandsIn: true } : who.Game.FindOne<Host>(Types.HOST) is { StandsIn: true };
            IEnumerable<string> late = who.State is not null ? who.Game.FindOne<MayFollow>(Types.MAY_FOLLOW)?.names ?? []
                : who.Classic is not { } room ? []
                : room.PlayersInclGameEnd!.Where(player => player.InGameStatus == PlayerInGameStatus.IN_GAME_END)
                    .Select(player => player.PlayerAvatar!.DisplayName!).Concat(room.Readers);
            return (standsIn ? " for now" : "") + (late.Any() ? " without " + string.Join(' ', late.Order()) : "");
        }

        public ValueTask DisposeAsync() => mRooms.DisposeAsync();

        static TestRooms Open(TestAccounts? before = null) => new(speed: 10, prepare: world =>
        {
            var accounts = (TestAccounts)world.Accounts;
            accounts.Friends = [];
            // a host who has put out as many as he may is still the host
            world.Lobby = world.Lobby with { KickVotes = world.Lobby.KickVotes with { PrivateKicksByHost = 1 } };
            if (before is not null) accounts.Learn(before);
            world.Modes[GameMode.QUORREL] = ModeEntry.OfActors("rumble", (room, isOver) => new ShortFight(room, isOver), "shooter");
            world.Modes[GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new ShortHunt(room));
            world.Modes[GameMode.MURDER_MYSTERY] = ModeEntry.Classic("mystery", room => new ShortHunt(room));
        });

        async Task<ScriptedPlayer> Player(string name)
        {
            if (!mPlayers.ContainsKey(name)) mPlayers[name] = await mRooms.SignInAsync(name);
            return mPlayers[name];
        }

        /// <summary>Until all that was sent has been heard.</summary>
        async Task Pass()
        {
            await mRooms.Seconds(1);
            foreach (ScriptedPlayer player in mPlayers.Values) player.Listen();
        }

        Task Visit(Action<Room> visit) => mRooms.Server.VisitRoomsAsync(visit);

        /// <summary>His program says so in the chat, too: he reads no results any more.</summary>
        async Task GoHome(ScriptedPlayer who)
        {
            who.LeaveRoom();
            ChatUser chat = await ChatUser.SignInAsync(mRooms, who.Name, status: 5);
            chat.Client.SendToZone(ChatCommands.STATUS, new KeyValues().PutInt(ChatCommands.STATUS_CODE, 1));
        }

        async Task Befriend(ScriptedPlayer who, string friend)
        {
            await ChatUser.SignInAsync(mRooms, friend, status: 1);
            await Pass();
            mRooms.Accounts.Befriend(friend, who.Name);
        }

        async Task Invite(ScriptedPlayer who, string guest)
        {
            ChatUser chat = await ChatUser.SignInAsync(mRooms, who.Name, status: 2);
            chat.Client.SendToZone(ChatCommands.PRIVATE, new KeyValues().PutUtf(ChatCommands.PLAYER_ID, TestAccounts.IdOf(guest))
                .PutObject(ChatCommands.MESSAGE, new KeyValues().PutInt(ChatCommands.MESSAGE_TYPE, ChatCommands.ASKS_TO_PLAY)));
        }

        /// <summary>REPLAY: in the room itself, or to where the friends are by now.</summary>
        async Task Return(ScriptedPlayer who)
        {
            bool isThere = false;
            await Visit(room => isThere |= room.Visitors.Any(visitor => visitor.Account!.Name == who.Name));
            if (isThere) who.Send(RoomSendCommands.REPLAY, new KeyValues());
            else who.MeetAgain(mLast[who.Name], place);
        }

        async Task LetAllIn(ScriptedPlayer host)
        {
            if (host.Classic is not { GameSettings: { } known })
            {
                host.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { isPublic = true });
                return;
            }
            GameSettings open = known.Clone();
            open.IsPublic = true;
            host.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, open.ToSFS());
            await Pass();
        }

        async Task Play(ScriptedPlayer host)
        {
            host.Send(RoomSendCommands.START_MATCH, new KeyValues());
            await PlayToTheEnd();
        }

        /// <summary>Among strangers.</summary>
        Task LeadOut(ScriptedPlayer host) => Visit(room =>
        {
            if (room.Leader?.Account!.Name == host.Name) room.Loop.Post(() => room.MoveAll!(room, room.Plan, true));
        });

        async Task PlayToTheEnd()
        {
            foreach (bool isPlaying in new[] { true, false })
                for (int seconds = 0; ; seconds++)
                {
                    bool isAny = false;
                    await Visit(room => isAny |= room.IsPlaying);
                    if (isAny == isPlaying) break;
                    Assert.True(seconds < 200, isPlaying ? "it never began" : "it never ended");
                    await Pass();
                }
        }
    }

    sealed class ShortHunt(ClassicRoom room) : ClassicMatch(room)
    {
        public override void Begin()
        {
            Room.SetStatus(GameStatus.IN_PROGRESS, GameStatus.GAME_END, kSeconds);
            Room.Later.After(kSeconds, () => Room.SetStatus(GameStatus.GAME_END));
            Room.Later.After(2 * kSeconds, Finish);
        }
    }

    const int kSeconds = 10;

    sealed class ShortFight(ActorRoom room, Action isOver) : Match(room)
    {
        public override void Begin()
        {
            Room.Later.After(kSeconds, Room.EndVisits);
            Room.Later.After(2 * kSeconds, isOver);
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
