using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Party;
using Server.Rooms.Squid;
using Acs = Protocol.Rooms.Acs;
using Position = Protocol.Rooms.Classic.Position;

namespace Server.Tests.Rooms;

/// <summary>Records the state of all players after each stage of Pool Party and The Playground. The players do only what the test says.</summary>
public class RoundsJournalTests
{
    static readonly string[] sNames = ["Ann", "Ben", "Cat", "Dan", "Eve", "Fay", "Gus", "Hal", "a bot", "another bot"];

    /// <summary>
    /// Ben stands where the wheel hits, and Dan never chooses a tile. Cat is disconnected, so the room throws Cat's bombs once they hold others up.
    /// </summary>
    [Fact]
    public void Each_stage_of_Pool_Party_has_the_recorded_effects()
    {
        MapFloor[] floors = [.. MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "main_FloorLava_Game_UI").Floors.OrderBy(floor => floor.Id)];
        var (match, time) = PartyPlaysTests.Begin(seed: 2, guests: 8, players: 6);
        ActorRoom room = match.Room;
        Guest[] guests = [.. match.Guests];
        // Of the eight guests, the first and the fifth are bots, so nobody is called Ann or Eve.
        Guest bot = guests[0], ben = guests[1], cat = guests[2];
        string[] names = [.. guests.Select((guest, i) => guest.Occupant.IsBot ? $"bot {i}" : sNames[i])];
        foreach (Guest guest in guests)
        {
            guest.Occupant.HasBegun = true;
            if (guest == cat || guest.Occupant.IsBot) continue;
            guest.Occupant.Visitor = new Visitor(new Link(Stream.Null, LinkLimits.FromClient));
            guest.Occupant.IsReady = true;
        }
        Dictionary<Guest, DateTimeOffset> heldSince = [];
        DateTimeOffset began = room.World.Now;
        int coinRounds = 0;
        var journal = new Journal("party", Look);
        string lastStage = "";
        while (match.Ranking.Count == 0)
        {
            time.Jump(RoomLoop.Step);
            // Nobody counts as idle.
            foreach (Guest guest in guests) guest.Occupant.LastSign = room.World.Now;
            room.Step();
            // Each guest holds a bomb for 0.7 seconds longer than the one before.
            foreach (var (index, guest) in guests.Index())
                if (!guest.Occupant.IsBot) ThrowOn(guest, after: 0.7 * (index + 1));
            string stage = $"{StatusOf(Ids.DPG_STATUS)} {StatusOf(Played().CurrentMiniGame)}";
            if (stage == lastStage) continue;
            lastStage = stage;
            if (stage.EndsWith(Statuses.FL_SPIN_STAGE, StringComparison.Ordinal)) MoveToFloors();
            if (stage.EndsWith(Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE, StringComparison.Ordinal)) ChooseTiles();
            journal.Note(FormattableString.Invariant($"{(room.World.Now - began).TotalSeconds:0.0} {stage}"));
        }
        match.CleanUp();
        // Lists the components that remain after the match: first those of the room, and then those of the players, who usually all have the same.
        IEnumerable<Actor> roomAndPlayers = room.State.All(Types.PLAYER).Prepend(room.Game);
        journal.Note("nothing of it is left for the next one", roomAndPlayers.Select(PartsOf).Distinct());
        journal.Close();

        void MoveToFloors()
        {
            FloorIsLava wheel = room.Game.FindOne<FloorIsLava>(Types.FLOORISLAVA)!;
            int[] hot = wheel.FloorsAt(wheel.endAngle);
            int coolFloor = Enumerable.Range(0, floors.Length).First(floor => !hot.Contains(floor));
            // The bot soon walks on.
            PutOn(bot, coolFloor);
            PutOn(ben, hot[0]);
        }

        void PutOn(Guest guest, int floor)
        {
            Vector2 to = floors[floor].Shape.Bounds.Middle;
            if (!guest.IsOut) room.MoveTo(guest.Occupant, new Acs.Position { x = Thousandths.From(to.X), y = Thousandths.From(to.Y) });
        }

        void ChooseTiles()
        {
            const int kMiddle = 4;
            coinRounds++;
            bool allWantMiddle = coinRounds % 2 == 0;
            // If a player asks for several tiles, the last one within reach counts.
            int[][] tiles =
            [
                [kMiddle, 0, 2, 6, 8], // Ben
                [kMiddle], // Cat
                [], // Dan
                [kMiddle], // Fay
                [8, 6, 2, 0], // Gus
                [0, 2, kMiddle, 6, 8], // Hal
            ];
            foreach (var (guest, usualRequests) in guests.Where(guest => !guest.Occupant.IsBot).Zip(tiles))
            {
                if (usualRequests.Length == 0) continue;
                int[] requests = allWantMiddle ? [kMiddle] : usualRequests;
                // Messages count tiles from 1.
                foreach (int tile in requests) Tell(guest, Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { nPosition = tile + 1 });
            }
        }

        void ThrowOn(Guest guest, double after)
        {
            if (guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB) is not { isHoldingBomb: true })
            {
                heldSince.Remove(guest);
                return;
            }
            heldSince.TryAdd(guest, room.World.Now);
            double held = (room.World.Now - heldSince[guest]).TotalSeconds;
            if (held > after && guest != cat) Tell(guest, Types.PASSTHEBOMB, new PassTheBombComp { hasRequestedPass = true });
        }

        void Tell(Guest guest, string type, Payload what) =>
            match.ReceiveComponent(sender: guest.Occupant, actor: guest.Occupant, type, guest.Id, what.ToSFS());

        // Reports a real step, which uses up some of the time that the room grants the guest for walking. So each entry of the journal affects the match.
        bool TryStep(Guest guest)
        {
            Vector2 to = guest.Place + new Vector2(0, 0.05f);
            Vector2 reached = match.Follow(sender: guest.Occupant, actor: guest.Occupant, guest.Place, to);
            return reached != guest.Place;
        }

        // Lists the types of an actor's components.
        static string PartsOf(Actor actor) =>
            string.Join(' ', actor.Comps.Where(part => part.Value.Count > 0).Select(part => part.Key).Order(StringComparer.Ordinal));

        DevilsPlayground Played() => room.Game.FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND)!;

        string StatusOf(string id) => room.Game.FindOne<Status>(Types.STATUS, id)?.CurrentStatus ?? "";

        IEnumerable<(string, string)> Look()
        {
            foreach (string squad in Played().SquadIds) yield return ($"squad {squad}", $"{match.ScoreOf(squad)}");
            if (room.Game.FindOne<FloorIsLava>(Types.FLOORISLAVA) is { } wheel)
                yield return ("the wheel", $"wave {wheel.waveNo} of {wheel.totalWaves}, hits {string.Join(' ', wheel.FloorsAt(wheel.endAngle))}");
            foreach (var (name, guest) in names.Zip(guests))
            {
                yield return ($"{name} is", Describe(guest));
                yield return ($"{name} stands", FormattableString.Invariant($"{guest.Place.X:0.#} {guest.Place.Y:0.#}"));
                yield return ($"{name} has", $"{guest.Score} points");
                if (!guest.Occupant.IsBot) yield return ($"{name} may walk", TryStep(guest) ? "yes" : "no");
                if (guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB) is { PositionIndex: >= 0 } bomb)
                {
                    string holding = bomb.isHoldingBomb ? " with a bomb" : "";
                    yield return ($"{name} in the circle", $"{bomb.PositionIndex} to {bomb.NextPlayerIndex}{holding}, dared {bomb.btps}");
                }
                if (guest.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION) is { } seat)
                {
                    string bump = seat.isCollide ? ", and bumps" : "";
                    yield return ($"{name} at the chest", $"{seat.cPosition} to {seat.nPosition}{bump}, won {string.Join(' ', seat.roundScoreList)}");
                }
            }
            foreach (MatchOutcome outcome in ((TestAccounts)room.World.Accounts).Ended)
            {
                int index = Array.FindIndex(guests, guest => guest.Occupant.Account.Id == outcome.PlayerId);
                string best = outcome.IsMvp ? ", the best" : "";
                yield return ($"{names[index]} is paid", $"{outcome.Result}, place {outcome.Place}{best}, {string.Join(' ', outcome.Games)}");
            }
        }

        static string Describe(Guest guest)
        {
            if (guest.IsSittingOut) return "sitting out";
            return guest.IsOut ? "out" : "in";
        }
    }

    /// <summary>Each player runs, jumps and pulls a little differently. Hal also runs while the doll looks.</summary>
    [Fact]
    public void Each_stage_of_The_Playground_has_the_recorded_effects()
    {
        var staged = new Staged<PlaygroundMatch>(
            seed: 3, players: sNames.Length, GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, room => new PlaygroundMatch(room));
        staged.World.Lobby = staged.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
        PlaygroundMatch match = staged.Match;
        var clients = new StagedClients(staged.Room);
        // The last two stay bots.
        foreach (var (player, name) in match.Players.SkipLast(2).Zip(sNames))
        {
            staged.Person(player.Seat);
            player.Seat.Account = player.Seat.Account with { Name = name };
            clients.Add(player.Seat);
        }
        DateTimeOffset began = staged.World.Now;
        DateTimeOffset statusBegan = began;
        // Where the players were when the status last changed.
        Dictionary<Contestant, string> startPlaces = [];
        var journal = new Journal("playground", Look);
        Dictionary<Contestant, int> nextRows = [];
        GameStatus status = GameStatus.NONE;
        string lastStage = "";
        while (!match.HasEnded)
        {
            staged.Step();
            if (staged.Room.Status != status)
            {
                status = staged.Room.Status;
                statusBegan = staged.World.Now;
                nextRows.Clear();
                foreach (Contestant player in match.Players) startPlaces[player] = FormattableString.Invariant($"{player.Place.X:0.#} {player.Place.Y:0.#}");
                if (status == GameStatus.IN_PROGRESS) clients.Talk();
                if (status == GameStatus.MATCH_INIT)
                    foreach (Contestant player in match.Players) match.Receive(player.Seat, RoomSendCommands.GAME_INIT, new());
            }
            double passed = (staged.World.Now - statusBegan).TotalSeconds;
            KeyValues state = new();
            match.Describe(match.Players[0].Seat, state);
            if (status == GameStatus.IN_PROGRESS)
                foreach (var (index, player) in match.Players.Index())
                    if (player is { IsBot: false, IsIn: true, HasPassed: false }) Play(player, index, passed, state);
            // The journal only notes when the status changes, or when a player is eliminated or passes.
            string stage = $"{status} {string.Join(' ', match.Players.Select(player => $"{player.IsIn}{player.HasPassed}"))}";
            if (stage == lastStage) continue;
            lastStage = stage;
            journal.Note(FormattableString.Invariant($"{(staged.World.Now - began).TotalSeconds:0.0} {match.Kind} {status}"));
        }
        journal.Close();

        void Play(Contestant player, int index, double passed, KeyValues state)
        {
            bool isHasty = sNames[index] == "Hal";
            switch (match.Kind)
            {
                case SquidGameType.RED_LIGHT_GREEN_LIGHT:
                    KeyValues[] phases = state.GetObject(Game.SQUID_DATA)!.GetObjects(SquidGameData.DOLL_DATA)!;
                    KeyValues current = phases.Last(phase => phase.GetLong(ResponseKeys.DOLL_SEQUENCE_TIME) <= passed * 1000);
                    bool isSinging = current.GetByte(ResponseKeys.DOLL_SEQUENCE_STATUS) == (byte)DollStatus.SINGING;
                    // All run at different speeds. In another order, this sum may be rounded differently, which changes the recorded results.
                    float x = player.Place.X + 0.019f - 0.001f * index;
                    Position to = At(x, player.Place.Y);
                    bool runs = isSinging || isHasty;
                    if (runs && match.ReceiveMove(player.Seat, to)) player.Seat.MoveTo(to);
                    // This has no effect before the player has crossed the line.
                    Say(player, RoomSendCommands.COMPLETE_TASK, "sr.rg");
                    break;
                case SquidGameType.GLASS_BRIDGE:
                    int row = nextRows.GetValueOrDefault(player);
                    // The players start half a second apart, and jump every 1.5 s.
                    double nextJump = 2 + 0.5 * index + 1.5 * row;
                    if (passed < nextJump) break;
                    string[] panes = state.GetObject(Game.SQUID_DATA)!.GetTexts(SquidGameData.BRIDGE_DATA)!;
                    if (row == panes.Length)
                    {
                        Say(player, RoomSendCommands.COMPLETE_TASK, "sr.gb");
                        break;
                    }
                    // The players try the upper pane, unless they know already that only the lower one holds.
                    bool jumpsToLower = panes[row] == "B";
                    var jump = new PlayerCustomData { IsMoving = true, CellIndex = row, TileIndex = jumpsToLower ? 1 : 0 };
                    match.Receive(player.Seat, RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA,
                        new KeyValues(capacity: 1).PutObject(RequestKeys.CUSTOM_DATA, jump.ToSFS()));
                    nextRows[player] = row + 1;
                    break;
                case SquidGameType.HONEYCOMB when passed > 10 + 2 * index:
                    bool cracksBiscuit = index % 3 == 1;
                    Say(player, cracksBiscuit ? RoomSendCommands.FAIL_TASK : RoomSendCommands.COMPLETE_TASK, "sr.hc");
                    break;
                case SquidGameType.TUG_OF_WAR:
                    match.Receive(player.Seat, RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA,
                        new KeyValues(capacity: 1).PutDouble(PlayerBattleRoyaleData.TAP_RATE, 6 - 0.5 * index));
                    break;
                case SquidGameType.MARBLES:
                    match.Receive(player.Seat, RoomSendCommands.THROW_MARBLE,
                        new KeyValues(capacity: 2).PutDouble(TurnData.FORCE, 500 + 40 * index).PutDouble(TurnData.ANGLE, 60));
                    break;
            }
        }

        static Position At(float x, float y) => new(x, y, ventId: null, hiddenAtId: null, Direction.RIGHT, (int)PlayerState.Walk);

        // Reports a real step, which uses up some of the time that the room grants the player for walking, and may move them a part of the way. So each entry
        // of the journal affects the match.
        bool TryStep(Contestant player) => match.ReceiveMove(player.Seat, At(player.Place.X + 0.01f, player.Place.Y));

        void Say(Contestant player, string command, string task) =>
            match.Receive(player.Seat, command, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, task));

        IEnumerable<(string, string)> Look()
        {
            KeyValues state = new();
            match.Describe(match.Players[0].Seat, state);
            yield return ("the room tells", $"{state}");
            foreach (var (name, player) in sNames.Zip(match.Players))
            {
                yield return ($"{name} stands", startPlaces.GetValueOrDefault(player, ""));
                yield return ($"{name} is", Describe(player));
                yield return ($"{name} has passed", $"{player.Passed}");
                if (!player.IsBot) yield return ($"{name} may walk", TryStep(player) ? "yes" : "no");
                yield return ($"{name} plays for", player.Team);
            }
            foreach (MatchOutcome outcome in staged.Accounts.Ended)
            {
                int index = match.Players.Index().First(player => player.Item.Id == outcome.PlayerId).Index;
                yield return ($"{sNames[index]} is paid",
                    $"{outcome.Result}, place {outcome.Place}, alive {outcome.SecondsAlive:0} seconds, {Journal.Describe(outcome.Statistics)}");
            }
            foreach (var fact in clients.Facts()) yield return fact;
        }

        static string Describe(Contestant player)
        {
            if (!player.IsIn) return $"out since the {player.OutIn}";
            return player.HasPassed ? "through" : "in";
        }
    }
}
