using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Protocol.Tests.Rooms;

/// <summary>Tests the state of actor-component rooms, and the messages that change it.</summary>
/// <remarks>
/// In these messages, each actor or component has a type "t" and an ID "i", and can have a number "x" for position messages. A component without an ID gets
/// that of its actor. "d" is the data of a component.
/// </remarks>
public class StateTests
{
    /// <summary>Keys of the lists of actors in a message, and of the lists of components in an updated actor.</summary>
    const string kNew = "n", kUpdated = "u", kRemoved = "r";

    /// <summary>Key of the list of components in a new actor.</summary>
    const string kComponents = "c";

    [Fact]
    public void The_mode_and_the_map_of_a_Pool_Party_room_are_recognised()
    {
        var settings = new GeneralSettings(new KeyValues().PutUtf("md", "DPG").PutUtf("mp", "DPG"));
        Assert.Equal((GameMode.DEVIL_PLAYGROUND, GameMap.DEVIL_PLAYGROUND), (settings.Mode, settings.Map));
    }

    [Fact]
    public void Position_messages_have_their_exact_bytes()
    {
        var position = new PWPlayerPosition { x = -1500, y = 1, playerSpeed = 258, ifr = true };
        var moved = new InlineDiffState { Actors = { [2] = new InlineActor { Comps = { [1] = new Comp { Type = "pyps", Data = position } } } } };
        byte[] expected =
        [
            2, 0xFF, 0xFF, // The highest index of an actor is 2. Actors 0 and 1 haven't moved.
            1, 0, 1, // The highest index of a component is 1. Component 0 hasn't changed, component 1 has.
            0xFF, 0xFF, 0xFA, 0x24, // x
            0, 0, 0, 1, // y
            0, 0, 1, 2, // speed
            1, // faces right
        ];
        Assert.Equal(expected, StateHelper.InlineDiffStateToByte(moved));
        // Position messages can't contain health.
        Assert.Throws<InvalidOperationException>(() => StateHelper.CompInlineLength(new Comp { Type = "hl" }));
    }

    [Fact]
    public void A_position_message_is_applied_up_to_the_first_unknown_actor()
    {
        State state = Room();
        var position = state.FindOne("p", "A")!.FindOne<Position>("p")!;
        StateHelper.Log = _ => { };
        // Actor 0 has moved, and its component 0 contains four new numbers.
        byte[] known = [0, 0, 1, 0, 0, 0, 5, 0, 0, 0, 6, 0, 0, 0, 7, 0, 0, 0, 8];
        StateHelper.UpdateStateWithInline(state, known);
        Assert.Equal((5, 6, 7, 8), (position.x, position.y, position.animationState, position.directionState));

        // Actor 0 moves again. Actor 1 is unknown, so the rest of the message is ignored.
        byte[] unknown = [1, 0, 1, 0, 0, 0, 9, 0, 0, 0, 9, 0, 0, 0, 9, 0, 0, 0, 9, 0, 1];
        StateHelper.UpdateStateWithInline(state, unknown);
        Assert.Equal(9, position.x);
        // A message without actors and one that ends too early change nothing.
        StateHelper.UpdateStateWithInline(state, [0xFF]);
        StateHelper.UpdateStateWithInline(state, known.AsSpan(0, 9));
        Assert.Equal(9, position.x);
    }

    [Fact]
    public void A_state_difference_is_applied_completely_before_its_events_are_raised()
    {
        State state = Room();
        var events = new AcsEventSystem();
        var raised = new List<string>();
        // Also notes the health of player B at that moment. The update adds B with 100 and then changes that to 50.
        events.ActorAdded += (_, e) => raised.Add("+" + e.ActorAdded.Id + state.FindOne("p", "B")!.FindOne<PlayerHealth>("hl")!.health);
        events.ActorRemoved += (_, e) => raised.Add("-" + e.ActorRemoved.Id);
        events.ActorCompAdded += (_, e) => raised.Add("c+" + e.CompAdded.Type);
        events.ActorCompRemoved += (_, e) => raised.Add("c-" + e.CompRemoved.Type);
        events.ActorCompUpdated += (_, e) => raised.Add("c~" + e.CompUpdated.Type + ((PlayerHealth)e.OldCompData!).health);
        KeyValues newB = Named("p", "B").PutObjects(kComponents, Health(100));
        KeyValues updatedB = Named("p", "B").PutObjects(kUpdated, Health(50));
        KeyValues updatedA = Named("p", "A").PutObjects(kNew, Health(9)).PutObjects(kRemoved, Named("tr", "ri"));
        KeyValues unknownPlayer = Named("p", "nobody").PutObjects(kUpdated, Health(1));
        KeyValues difference = new KeyValues()
            .PutObjects(kUpdated, updatedB, updatedA, unknownPlayer)
            .PutObjects(kRemoved, Named("s", "sB"), Named("s", "never there"))
            .PutObjects(kNew, newB);

        StateHelper.UpdateStateWithDiff(state, StateHelper.DiffStateFromSFS(difference), events);
        Assert.Equal(["+B50", "-sB", "c+hl", "c-tr", "c~hl100"], raised);

        static KeyValues Health(int health) => new KeyValues().PutUtf("t", "hl").PutObject("d", new KeyValues().PutInt("h", health));
    }

    [Fact]
    public void Every_component_is_unchanged_after_it_was_sent()
    {
        StateHelper.Log = message => Assert.Fail(message);
        foreach (Type type in typeof(Payload).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(Payload)) && t.GetConstructor([]) is not null))
        {
            var data = (CompData)Activator.CreateInstance(type)!;
            KeyValues sent = data.ToSFS();
            var read = (CompData)Activator.CreateInstance(type, sent)!;
            Assert.Equal(sent.ToString(), read.ToSFS().ToString());
        }
        // The loop doesn't notice a wrong key, since it writes and reads with the same one.
        Assert.Equal(["hid", "hlt", "spd", "dmg", "rsp_spd", "hlt_rgn", "pcdt", "lvl", "typ"], new Hero().ToSFS().Keys);
    }

    [Theory]
    [InlineData(0, 5000, false, true)]
    [InlineData(5000, 5000, false, false)]
    [InlineData(1, 5000, true, false)]
    [InlineData(0, 0, false, false)]
    public void A_timer_knows_whether_it_runs(int left, int full, bool isRunning, bool isOver)
    {
        var timer = new Timer { TimeLeft = left, TimeFull = full };
        Assert.Equal((isRunning, isOver), (timer.IsRunning, timer.IsOver));
    }

    /// <summary>Creates a state with the blue squad and player A. In position messages, the player is actor 0 and their position is component 0.</summary>
    static State Room()
    {
        KeyValues position = new KeyValues().PutUtf("t", "p").PutByte("x", 0).PutObject("d", new Position().ToSFS());
        KeyValues timer = Named("tr", "ri").PutObject("d", new Timer().ToSFS());
        KeyValues player = Named("p", "A").PutByte("x", 0).PutObjects(kComponents, position, timer);
        KeyValues full = new KeyValues().PutObjects(kNew, player, Named("s", "sB"));
        var state = new State();
        StateHelper.UpdateStateWithDiff(state, StateHelper.DiffStateFromSFS(full), events: null);
        return state;
    }

    /// <summary>Begins an actor or a component in a message.</summary>
    static KeyValues Named(string type, string id) => new KeyValues().PutUtf("t", type).PutUtf("i", id);
}
