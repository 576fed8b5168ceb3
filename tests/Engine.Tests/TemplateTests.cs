/*
 * Checks how XML templates become nodes with components, how nodes are copied, how ContentCheck
 * reports mistakes in content files, and how one scene replaces another. Each test has a temporary
 * content folder, which the constructor fills with the templates Gate and Yard before the game
 * opens it. Tests add files through Write, and those that add templates or scenes call
 * ContentFiles.Open again before they use them. Gate sets the fields of a Sample, from which the
 * tests read what has arrived in the nodes.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Engine.Tests;

public enum Mood { Calm, Angry }

/// <summary>Data that templates can nest in a component.</summary>
public sealed class Look
{
    public string Rarity = "";
    public Color Color { get; set; }
    public Node? Crest;
}

/// <summary>Data with a file of its own.</summary>
public sealed class Sign
{
    [Term] public string Words = "";
}

/// <summary>
/// Reads a template again, as some checks of the game do. <see cref="ContentCheck"/> finds and runs this class by itself. If the template isn't valid XML, this
/// check throws, and the error must still be reported only once.
/// </summary>
public sealed class RereadingCheck : IChecksContent
{
    public IEnumerable<string> FindProblems()
    {
        if (Content.Text("objects/Bad") is { } xml) _ = XDocument.Parse(xml);
        return [];
    }
}

/// <summary>Has fields of many kinds for a template to set.</summary>
public sealed class Sample : Component
{
    /// <summary>
    /// A template has to set this field, or "Sample needs its mDoor" is reported. The short
    /// templates below therefore use "#", the node itself.
    /// </summary>
    [Field] public Node mDoor = null!;
    [Field] public Recorder? mRecorder;
    [Field] public Rect? mPlace;
    [Field] public List<Node?> mStars = [];
    [Field] public float[] mNumbers = [];
    [Field] public bool mOpen;
    [Field] public Mood Mood;
    [Field] public Vector2 mSpot;
    [Field] public Color mColor;
    [Field] public Curve? mCurve;
    /// <summary>
    /// The node named here is taken out of the tree and kept as a template, so a made Gate has no
    /// child Row.
    /// </summary>
    [Field] public Template? mRow;
    [Field] public List<Look> looks = [];
    [Field] public Sign? mSign;
    [Field] public Action? Opened;
    [Field] public Action<int>? Counted;
    public int Sum;
    public bool KnewDoorWhenCreated;

    /// <summary>
    /// Keeps what was true in the first callback, since a later look at mDoor couldn't tell whether
    /// it had been set in time.
    /// </summary>
    protected override void OnCreated() => KnewDoorWhenCreated = mDoor.IsAlive();
    /// <summary>
    /// Templates call this by name, so the compiler doesn't notice if a new name breaks them.
    /// "#.Add(2)" brings its own number, while "#.Add" passes on that of the event.
    /// </summary>
    void Add(int number) => Sum += number;
}

public sealed class TemplateTests : IDisposable
{
    /// <summary>
    /// "#Door" finds the node although it lies inside Frame, while "#Frame/Door" gives the path.
    /// Semicolons separate the entries of a list and the calls of an event. Names such as mood and
    /// opened match Mood and Opened despite the different case.
    /// </summary>
    const string kGate = """
        <Node name="Gate" tag="World" layer="World" at="3 2" scale="-1 1">
          <Sample mDoor="#Frame/Door" mRecorder="#Door" mStars="#Star; #Other" mNumbers="1; 2.5" mOpen="yes" mood="Angry" mSpot="3 4" mColor="#FF0000"
                  mCurve="OutQuad" mRow="#Row" opened="#Door.Active(no); #.Add(2)" counted="#.Add">
            <looks rarity="Epic" color="#00FF00" crest="#Star"/>
            <looks rarity="Rare"/>
          </Sample>
          <Node name="Frame"><Node name="Door"><Recorder/></Node></Node>
          <Node name="Star"/><Node name="Other" active="no"/>
          <Node name="Row"><Recorder/></Node>
        </Node>
        """;

    readonly DirectoryInfo mContent = Directory.CreateTempSubdirectory("quorrels-content");
    readonly TestGame mGame;

    public TemplateTests()
    {
        Write("layers.json", """{ "layers": ["Default", "World"], "apart": [], "sortLayers": ["Default"] }""");
        Write("objects/Gate.xml", kGate);
        // "#Tree" is a node of Yard that Gate doesn't contain, so the name has to be looked up in
        // the outer template.
        Write("objects/Yard.xml",
            """<Node name="Yard"><Use of="Gate" name="Back" at="9 9"><Sample mOpen="no" mDoor="#Tree"/></Use><Node name="Tree"/></Node>""");
        mGame = new TestGame(mContent.FullName);
    }

    public void Dispose()
    {
        mGame.Dispose();
        mContent.Delete(recursive: true);
    }

    [Fact]
    public void A_template_sets_fields_of_many_kinds_before_the_first_callback()
    {
        // This path, with its folder, ending and small letters, leads to the same template as the
        // plain name "Gate" in other tests.
        var gate = Content.Get<Template>("objects/gate.xml")!.Make();
        var sample = gate.Get<Sample>()!;
        Assert.Empty(mGame.Logged);
        Assert.True(sample.KnewDoorWhenCreated);
        Assert.Same(gate.Find("Door"), sample.mDoor);
        Assert.Same(gate.Find("Door")!.Get<Recorder>(), sample.mRecorder);
        Assert.Equal(["Star", "Other"], sample.mStars.Select(star => star!.Name));
        Assert.Equal([1, 2.5f], sample.mNumbers);
        Assert.Equal((true, Mood.Angry, new Vector2(3, 4), new Color(1, 0, 0)), (sample.mOpen, sample.Mood, sample.mSpot, sample.mColor));
        Assert.Equal(["Epic", "Rare"], sample.looks.Select(look => look.Rarity));
        Assert.Same(gate.Find("Star"), sample.looks[0].Crest);
        Assert.Equal(("World", new Vector2(3, 2), new Vector2(-1, 1)), (gate.Tag, gate.Position, gate.Scale));
        // A node that a field takes as a template isn't a part of the gate itself.
        Assert.Null(gate.Find("Row"));
        Assert.NotNull(sample.mRow!.Make(gate).Get<Recorder>());
    }

    [Fact]
    public void Event_handlers_of_a_template_call_the_methods_that_they_name()
    {
        var sample = Content.Get<Template>("Gate")!.Make().Get<Sample>()!;
        sample.Opened!();
        sample.Counted!(5);
        Assert.False(sample.mDoor.Active);
        Assert.Equal(7, sample.Sum);
    }

    [Fact]
    public void A_template_can_be_changed_where_another_one_uses_it()
    {
        var yard = Content.Get<Template>("Yard")!.Make();
        var sample = yard.Find("Back")!.Get<Sample>()!;
        Assert.Same(yard.Find("Tree"), sample.mDoor);
        Assert.False(sample.mOpen);
        Assert.Equal(new Vector2(9, 9), sample.Node.Position);
        // The Sample inside Use changes only what it names, so the mood still comes from Gate.
        Assert.Equal(Mood.Angry, sample.Mood);
    }

    [Fact]
    public void A_copied_node_has_the_current_state_and_refers_to_its_own_children()
    {
        var gate = Content.Get<Template>("Gate")!.Make();
        var sample = gate.Get<Sample>()!;
        var outside = new Node("outside");
        sample.mSpot = new(7, 7);
        sample.mStars[1] = outside;
        var heard = 0;
        // A handler added by code stays with the original. The copy has those from the template,
        // and they act on its own door.
        sample.Opened += () => heard++;
        gate.Position = new(5, 5);

        var copy = gate.Copy();
        var copied = copy.Get<Sample>()!;
        Assert.Equal(gate.Index + 1, copy.Index);
        Assert.Equal(new Vector2(5, 5), copy.Position);
        Assert.Equal(new Vector2(7, 7), copied.mSpot);
        Assert.Same(copy.Find("Door"), copied.mDoor);
        // Star lies inside the copied gate, so the copy refers to its own Star, while the node
        // outside stays the same one.
        Assert.Equal([copy.Find("Star"), outside], copied.mStars);
        Assert.NotSame(sample.looks[0], copied.looks[0]);
        copied.Opened!();
        Assert.Equal(0, heard);
        Assert.False(copied.mDoor.Active);
        Assert.True(sample.mDoor.Active);
    }

    [Fact]
    public void A_visual_copy_of_a_node_looks_the_same_but_does_not_react()
    {
        var wall = new Node("Wall");
        wall.TakeRect(Rect.Parse("center 600 400")!);
        var button = new Node("Button", wall).Add<Button>();
        button.Node.TakeRect(Rect.Parse("stretch 50 50 0 0")!);
        button.Node.Add<Sample>();
        button.Node.Add<Canvas>();
        button.Text = "GO";
        bool isTapped = false;
        button.Tapped += () => isTapped = true;

        var copy = button.Node.CopyLooks(new Node("Elsewhere"));
        var copied = copy.Get<Button>()!;
        copied.Tap();
        // The button is as wide as the wall less 50 on each side: 600 - 100 = 500. The copy keeps
        // that size under a parent other than the wall, and its tap doesn't reach the handler of
        // the original.
        Assert.Equal(("GO", new Vector2(500, 400), false), (copied.Text, copy.Rect!.Size, isTapped));
        Assert.Equal((null, null), (copy.Get<Sample>(), copy.Get<Canvas>()));
        Assert.False(FadeGroup.IsTouchable(copy));
    }

    [Fact]
    public void A_template_made_from_a_node_keeps_the_state_of_that_moment()
    {
        var card = new Node("Card");
        card.TakeRect(Rect.Parse("center 300 200")!);
        new Node("Title", card).Rect!.Size = new(100, 20);
        var template = new Template(card);
        // Neither this change nor the end of the card may reach the template, which has already
        // taken its state.
        card.Rect!.Size = new(10, 10);
        card.Destroy();
        var made = template.Make();
        Assert.Equal(new Vector2(300, 200), made.Rect!.Size);
        Assert.Equal(new Vector2(100, 20), made.Find("Title")!.Rect!.Size);
    }

    [Theory]
    [InlineData("<Node><Nonsense/></Node>", "there is no component Nonsense")]
    [InlineData("<Node><Sample mDoor=\"#\" mDor=\"#\"/></Node>", "Sample has no field mDor")]
    [InlineData("<Node><Sample mDoor=\"#Gone\"/></Node>", "there is no #Gone")]
    [InlineData("<Node><Sample mDoor=\"#\" mSpot=\"x\"/></Node>", "\"x\" is no Vector2")]
    [InlineData("<Node><Sample mDoor=\"#\" opened=\"#.Nothing\"/></Node>", "there is no operation #.Nothing")]
    [InlineData("<Node><Sample mOpen=\"yes\"/></Node>", "Sample needs its mDoor")]
    [InlineData("<Node><Use of=\"Missing\"/></Node>", "there is no template Missing")]
    [InlineData("<Node><Use of=\"Bad\"/></Node>", "contains itself")]
    [InlineData("<Node>\n<Node", "Bad.xml")]
    public void Errors_in_a_template_are_reported_with_their_file(string xml, string problem)
    {
        Write("objects/Bad.xml", xml);
        // The constructor opened the folder before Bad.xml existed, so it is opened again. Single
        // also makes sure that one mistake doesn't lead to further reports, even where
        // RereadingCheck throws as well.
        ContentFiles.Open(mContent.FullName);
        var found = Assert.Single(ContentCheck.Run());
        Assert.StartsWith("objects/Bad.xml", found);
        Assert.Contains(problem, found);
    }

    [Fact]
    public void A_term_has_one_text_in_each_language()
    {
        Write("texts/en/home.json", """{ "PLAY": "PLAY", "BACK": "BACK" }""");
        Write("texts/en/shop.json", """{ "BUY": "BUY", "PLAY": "GO" }""");
        Write("texts/fr/home.json", """{ "PLAY": "JOUER" }""");
        // The one problem is PLAY, which two English files contain. The same term in French is no
        // duplicate, and the missing French BACK and BUY aren't reported.
        var found = Assert.Single(ContentCheck.Run());
        Assert.Contains("\"PLAY\" stands in", found);
    }

    [Fact]
    public void A_key_that_a_data_file_contains_twice_is_reported()
    {
        Write("config/settings.json", """{ "splash": { "shown": true, "time": 2, "shown": false } }""");
        var found = Assert.Single(ContentCheck.Run());
        Assert.StartsWith("config/settings.json", found);
        Assert.Contains("'shown'", found);
    }

    [Fact]
    public void A_data_file_that_names_a_missing_term_is_reported()
    {
        Write("config/OpenSign.json", """{ "Words": "PLYA" }""");
        Write("objects/Post.xml", """<Node><Sample mDoor="#" mSign="OpenSign"/></Node>""");
        ContentFiles.Open(mContent.FullName);
        // Post.xml gives the file to a field of type Sign, whose Words is marked as a term. The
        // report names the file, then the field.
        Assert.Equal(["config/OpenSign.json/Words: there is no term PLYA"], ContentCheck.Run());
    }

    [Fact]
    public void A_new_scene_replaces_all_nodes_except_those_that_last()
    {
        Write("scenes/Scene_Yard.xml", """<Scene><Node name="Sky"/><Use of="Gate"/></Scene>""");
        ContentFiles.Open(mContent.FullName);
        var old = new Node("old");
        // The parent is destroyed with the old scene, so Lasts has to save a node even from the
        // end of its parent.
        var kept = new Node("kept", old) { Lasts = true };
        var loaded = "";
        Scenes.Loaded += name => loaded = name;

        var failed = Scenes.Load("Nowhere");
        App.Advance(0.02f);
        Assert.True(failed is { IsDone: true, Succeeded: false });
        Assert.True(old.IsAlive());

        Scenes.Load("scenes/scene_yard");
        App.Advance(0.02f);
        Assert.False(old.IsAlive());
        Assert.True(kept.IsAlive());
        // The reported name has the spelling of the file, not that of the call.
        Assert.Equal(("Scene_Yard", "Scene_Yard"), (loaded, Scenes.Active));
        Assert.NotNull(Scenes.Find<Sample>());
        Assert.NotNull(Scenes.FindNode("Sky"));
    }

    void Write(string path, string text)
    {
        var file = Path.Combine(mContent.FullName, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
