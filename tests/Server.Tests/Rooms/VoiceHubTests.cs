/*
 * Runs voice chat clients against a room server and checks which channels they may join and whose
 * packets reach them. A ScriptedPlayer sits in the game room, while a Speaker is a second
 * connection that only talks and listens. SignInAsync connects and logs in, Join enters a channel
 * named after the room's code, and Say sends a packet. The server's answers are seen in Until,
 * which processes the client's events before each look, whereas speech goes through Speaker.Hear
 * into a queue that can be read without Until.
 */
using System.Collections.Concurrent;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

public class VoiceHubTests
{
    [Fact]
    public async Task The_room_decides_which_players_hear_each_other()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        string code = ann.Classic!.Code;
        foreach (string name in new[] { "Bob", "Cat" })
        {
            ScriptedPlayer friend = await rooms.SignInAsync(name);
            friend.Join(code);
            await friend.Until(() => friend.Classic is not null, "in the room");
        }
        // WhenAll keeps the order of the names, so people[0] is Ann although the three sign in at
        // the same time.
        Speaker[] people = [.. await Task.WhenAll(new[] { "Ann", "Bob", "Cat" }.Select(name => Speaker.SignInAsync(rooms, name)))];
        Speaker annsVoice = people[0], bobsVoice = people[1];
        foreach (Speaker one in people) await one.Join(code, VoiceCommands.JOINED);
        Speaker stranger = await Speaker.SignInAsync(rooms, "Dan");
        await stranger.Join(code, VoiceCommands.REFUSED);
        // There are no squads in this room.
        await annsVoice.Join(code + "_sB", VoiceCommands.REFUSED);
        // The request has taken Ann out of her channel, although it was refused.
        await annsVoice.Join(code, VoiceCommands.JOINED);

        // All three hear each other at first, which makes 3 × 2 = 6 pairs. Dan was refused, so he
        // must appear in none.
        await Hear("Ann>Bob Ann>Cat Bob>Ann Bob>Cat Cat>Ann Cat>Bob");
        await Put(GameStatus.IN_PROGRESS, dead: []);
        await Hear("");
        // The dead hear each other while the game goes on. Ann is alive, so she neither hears them
        // nor is heard.
        await Put(GameStatus.IN_PROGRESS, dead: ["Bob", "Cat"]);
        await Hear("Bob>Cat Cat>Bob");
        // Put sets every seat anew, so Bob is alive again. In a meeting the living are heard by
        // all in the channel, and dead Cat only listens.
        await Put(GameStatus.MEETING_DISCUSSION, dead: ["Cat"]);
        await Hear("Ann>Bob Ann>Cat Bob>Ann Bob>Cat");

        // Nobody hears a muted player, even if the client goes on sending.
        bobsVoice.Client.SendToZone(VoiceCommands.MIC, new KeyValues(capacity: 1).PutBool(VoiceCommands.IS_MIC_MUTED, true));
        await Hear("Ann>Bob Ann>Cat");
        // A player who joins a channel with an open microphone isn't muted any more.
        await bobsVoice.Join(code, VoiceCommands.JOINED);
        await Hear("Ann>Bob Ann>Cat Bob>Ann Bob>Cat");
        // Leaving the game room also takes Ann out of the voice channel: the server sends REFUSED
        // without a request. Her last Join emptied Received and got JOINED, so this is no older
        // answer.
        ann.LeaveRoom();
        await annsVoice.Until(() => annsVoice.Received.Contains(VoiceCommands.REFUSED), "out of the channel");
        await Hear("Bob>Cat");

        Task Put(GameStatus status, string[] dead) => rooms.Server.VisitRoomsAsync(room =>
        {
            var visited = (ClassicRoom)room;
            visited.SetStatus(status);
            foreach (ClassicSeat seat in visited.Seats) seat.IsAlive = !dead.Select(TestAccounts.IdOf).Contains(seat.Id);
        });

        // Lets everybody speak, and checks who hears whom: "Ann>Bob" means that Bob hears Ann.
        async Task Hear(string expected)
        {
            // At each step the rooms decide again who hears whom.
            await rooms.Seconds(0.1);
            foreach (Speaker one in people.Append(stranger)) one.Packets.Clear();
            foreach (Speaker one in people.Append(stranger))
            {
                // The first packet is too large, so nobody gets it.
                one.Say(new byte[VoiceCommands.LargestPacket + 1]);
                // Only this packet should arrive. If the large one came through as well, each pair
                // would be listed twice and the comparison would fail.
                one.Say([1]);
            }
            await rooms.Seconds(0.1);
            Assert.Equal(expected, WhoHeardWhom());
        }

        string WhoHeardWhom()
        {
            // Gives one entry for each packet, so duplicates show. A packet carries only its
            // speaker's number, which is matched with the number each Speaker got at login. Dan is
            // a hearer here but no possible speaker: a packet from him would make Single throw.
            IEnumerable<string> pairs =
                from hearer in people.Append(stranger)
                from packet in hearer.Packets
                let speaker = people.Single(one => one.Number == packet.From)
                select $"{speaker.Name}>{hearer.Name}";
            return string.Join(' ', pairs.Order(StringComparer.Ordinal));
        }
    }

    [Fact]
    public async Task A_squads_channel_is_closed_to_the_other_squad()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        bob.QuickPlay("QVTDM");
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing");
        string other = bob.SquadOf(bob.Enemies.First());
        Speaker spy = await Speaker.SignInAsync(rooms, "Bob");
        // A squad's channel is named by the room's code, an underscore and the squad. The spy is
        // signed in as Bob, so only Bob's own squad may be accepted.
        await spy.Join($"{bob.Settings.code}_{other}", VoiceCommands.REFUSED);
        await spy.Join($"{bob.Settings.code}_{bob.Squad}", VoiceCommands.JOINED);
        await spy.Join(bob.Settings.code, VoiceCommands.JOINED);
    }

    [Fact]
    public async Task A_room_that_closes_after_its_last_speaker_has_left_is_freed_from_memory()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        Speaker speaker = await Speaker.SignInAsync(rooms, "Ann");
        await speaker.Join(ann.Classic!.Code, VoiceCommands.JOINED);
        // A weak reference doesn't keep the room alive, so IsAlive turns false once nothing else
        // holds the room and the collector has run.
        WeakReference room = null!;
        await rooms.Server.VisitRoomsAsync(open => room = new WeakReference(open));
        speaker.Client.Disconnect();
        // Ann stays connected to her room.
        while ((await rooms.Server.CountAsync()).Connections > 1) await rooms.Seconds(1);
        // The loop above has waited until a single connection is left, so the speaker is gone
        // before the room loses its last player.
        ann.LeaveRoom();
        await rooms.UntilEmpty();
        for (int looks = 0; room.IsAlive; looks++)
        {
            Assert.True(looks < 20, "it is kept");
            await rooms.Seconds(1);
            GC.Collect();
        }
    }

    [Fact]
    public async Task A_voice_chat_token_works_once_and_is_issued_only_to_its_own_player()
    {
        await using RunningServer server = await RunningServer.StartAsync(speed: 1);
        TestPlayer ann = await server.NewPlayerAsync("1"), bob = await server.NewPlayerAsync("2");
        var audio = new Api.Audio.AudioClient(ann.Channel);
        // The headers are Ann's, so asking for Bob's token must fail. So must the next call, which
        // has no headers.
        await Assert.ThrowsAsync<Grpc.Core.RpcException>(async () => await audio.GenerateTokenAsync(new() { PlayerId = bob.Id }, ann.Headers));
        await Assert.ThrowsAsync<Grpc.Core.RpcException>(async () => await audio.GenerateTokenAsync(new() { PlayerId = bob.Id }));
        string voiceToken = (await audio.GenerateTokenAsync(new() { PlayerId = ann.Id }, ann.Headers)).Token;
        Assert.True((await Speaker.SignInAsync(server.Time, server.Local.RoomPort, voiceToken, "Ann")).IsSignedIn);
        // The first sign-in has used up the token. Ann's own Token, tried next, isn't accepted in
        // its place either.
        Assert.False((await Speaker.SignInAsync(server.Time, server.Local.RoomPort, voiceToken, "Ann")).IsSignedIn);
        Assert.False((await Speaker.SignInAsync(server.Time, server.Local.RoomPort, ann.Token, "Ann")).IsSignedIn);
    }

    /// <summary>A client of the voice chat, without a microphone.</summary>
    sealed class Speaker
    {
        const double kTimeoutSeconds = 60;

        readonly TestTime mTime;
        /// <summary>
        /// Stays null until connecting fails or the connection is lost. It ends the wait in
        /// SignInAsync, which would otherwise last until the timeout.
        /// </summary>
        string? mLostBecause;

        Speaker(TestTime time, int port, string token, string name)
        {
            mTime = time;
            Name = name;
            Client = new RealtimeClient { HandleAtOnce = Hear };
            Client.Connection += (connected, why) =>
            {
                // Logging in needs an open connection, so it waits for this event. The token
                // travels in the login's parameters, and the password stays empty.
                if (!connected) mLostBecause = why;
                else Client.Login(name, password: "", VoiceCommands.ZONE, new KeyValues(capacity: 1).PutUtf(Profile.OSTRA_ENGINE_TOKEN, token));
            };
            Client.ConnectionLost += why => mLostBecause = why;
            Client.LoggedIn += () => IsSignedIn = true;
            Client.LoginError += _ => IsRefused = true;
            Client.ExtensionResponse += (command, _) => Received.Add(command);
            Client.Connect(new RealtimeSettings("127.0.0.1", port, Trust: _ => true));
        }

        public string Name { get; }
        public RealtimeClient Client { get; }
        public bool IsSignedIn { get; private set; }
        public bool IsRefused { get; private set; }
        bool IsAnswered => IsSignedIn || IsRefused;

        /// <summary>Number by which the server identifies the speaker of a packet.</summary>
        public long Number { get; private set; }
        public List<string> Received { get; } = [];
        public ConcurrentQueue<(long From, byte[] Sound)> Packets { get; } = [];

        public static Task<Speaker> SignInAsync(TestRooms rooms, string name) => SignInAsync(rooms.Time, rooms.Server.Port, token: name, name);

        /// <summary>Signs in, and tries again if the connection is lost before the server has answered.</summary>
        public static Task<Speaker> SignInAsync(TestTime time, int port, string token, string name) => Persistence.UntilLinked(async () =>
        {
            var speaker = new Speaker(time, port, token, name);
            await speaker.Until(() => speaker.IsAnswered || speaker.mLostBecause is not null, "answered");
            // A null reason means that the server has answered, even with a refusal, so only an
            // unanswered attempt is repeated. Each attempt needs a new Speaker, because the
            // constructor connects.
            return (speaker, LostBecause: speaker.IsAnswered ? null : speaker.mLostBecause);
        });

        /// <summary>Asks to join a channel, and checks the server's response.</summary>
        public async Task Join(string channel, string expected)
        {
            // Otherwise the answer to an earlier request would end the wait below at once.
            Received.Clear();
            Client.SendToZone(VoiceCommands.JOIN, new KeyValues(capacity: 1).PutUtf(VoiceCommands.CHANNEL, channel));
            // Waits for either answer, so that the wrong one fails at the assertion instead of
            // running into the timeout.
            await Until(() => Received.Contains(VoiceCommands.JOINED) || Received.Contains(VoiceCommands.REFUSED), "answered");
            Assert.Contains(expected, Received);
        }

        public void Say(byte[] sound) => Client.SendToZone(VoiceCommands.SPEECH, new KeyValues(capacity: 1).PutBytes(VoiceCommands.PACKET, sound));

        public async Task Until(Func<bool> happens, string what)
        {
            if (!await mTime.Until(HasHappened, kTimeoutSeconds)) throw new TimeoutException($"{Name} was never {what}");

            bool HasHappened()
            {
                Client.ProcessEvents();
                return happens();
            }
        }

        /// <summary>
        /// Returns true for speech, which is dealt with here. A login frame is only read for the
        /// speaker's own number and returns false, so that the client still handles it and raises
        /// LoggedIn.
        /// </summary>
        bool Hear(Frame frame)
        {
            if (frame.Kind == FrameKind.LoggedIn) Number = frame.Number;
            if (frame.Name != VoiceCommands.SPEECH) return false;
            Packets.Enqueue((frame.Number, frame.Data!.GetBytes(VoiceCommands.PACKET)!));
            return true;
        }
    }
}
