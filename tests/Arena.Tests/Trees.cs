/*
 * Checks how behaviour trees written as XML run their tasks and report errors. Grow builds a tree
 * on a new node, Tick lets it run, and the Probe tasks in it write what happens to them to a
 * shared list that the tests compare. The list is static, so it relies on the tests running one
 * after another.
 */
using Arena;
using Engine;

namespace Tests;

public sealed class Trees : IDisposable
{
    /// <summary>Seconds from one frame to the next. A tree ticks once in each frame.</summary>
    const float kFrame = 1 / 60f;

    readonly TestArena mArena = new();

    public void Dispose() => mArena.Dispose();

    /// <summary>A task that returns a given status, by default Success, and records when it starts, ends and is reset.</summary>
    sealed class Probe : TreeTask
    {
        public static readonly List<string> Said = [];
        public string Name = "";
        /// <summary>
        /// Set by the XML attribute "answer", either to a fixed status or, with a name such as
        /// $danger, to a variable that a test changes with tree.Set.
        /// </summary>
        public TreeStatus Answer;

        public override void OnStart() => Said.Add($"{Name} starts");
        public override TreeStatus OnUpdate() => Answer;
        public override void OnEnd() => Said.Add($"{Name} ends");
        public override void OnReset() => Said.Add($"{Name} resets");
    }

    static BehaviorTree Grow(string xml)
    {
        // Removes what the previous test's probes have said, as the list outlives each tree.
        Probe.Said.Clear();
        var tree = new Node("Bot").Add<BehaviorTree>();
        tree.Grow(xml, "test");
        // A new tree doesn't tick in its first frame.
        App.Advance(kFrame);
        return tree;
    }

    static void Tick(int times) => App.Advance(times * kFrame);

    [Fact]
    public void A_task_on_cooldown_does_not_run_until_the_cooldown_is_over()
    {
        Grow("""<Repeat><Cooldown seconds="1"><Probe name="heal" answer="Success"/></Cooldown></Repeat>""");
        App.Advance(2.5f);
        // The task starts at about 0, 1 and 2 seconds; the next start would come at 3, after the
        // 2.5 seconds have passed.
        Assert.Equal(3, Probe.Said.Count(said => said == "heal starts"));
    }

    [Fact]
    public void A_watched_selector_interrupts_its_task_for_one_of_higher_priority()
    {
        var tree = Grow("""
            <Selector watch="yes">
              <Probe name="flee" answer="$danger"/>
              <Probe name="walk" answer="Running"/>
            </Selector>
            """);
        // Set before the first tick, which Grow leaves to the caller. In the third tick flee keeps
        // running, and only then does walk end.
        tree.Set("danger", TreeStatus.Failure);
        Tick(times: 2);
        tree.Set("danger", TreeStatus.Running);
        Tick(times: 1);
        // The selector tries to flee at each tick. Twice there is no danger.
        Assert.Equal(["flee starts", "flee ends", "walk starts", "flee starts", "flee ends", "flee starts", "walk ends"], Probe.Said);
    }

    [Fact]
    public void A_finished_tree_starts_over_at_the_next_tick()
    {
        var tree = Grow("""<Sequence><Probe name="a"/><Probe name="b" answer="$b"/></Sequence>""");
        tree.Set("b", TreeStatus.Success);
        Tick(times: 2);
        // The second tick goes on after a has started again, so only the first seven entries are
        // compared.
        Assert.Equal(["a starts", "a ends", "b starts", "b ends", "a resets", "b resets", "a starts"], Probe.Said.Take(7));
    }

    /// <summary>
    /// The cases are an unknown task, an unknown attribute, and a variable used both for a number
    /// of seconds and for a text.
    /// </summary>
    [Theory]
    [InlineData("<Nonsense/>", "no task Nonsense")]
    [InlineData("<Wait hours=\"1\"/>", "no such field")]
    [InlineData("<Sequence><Wait seconds=\"$x\"/><Probe name=\"$x\"/></Sequence>", "$x is Single elsewhere")]
    public void Errors_in_a_behaviour_tree_are_reported_with_file_and_line(string xml, string reason)
    {
        var fault = Assert.Throws<InvalidDataException>(() => Grow(xml));
        Assert.Contains(reason, fault.Message);
        Assert.StartsWith("trees/test.xml(1)", fault.Message);
    }
}
