using Engine;
using Quorrels;

namespace Play;

/// <summary>Tests which faults the command <c>look</c> finds on screens that are drawn for the tests.</summary>
public sealed class LookTests
{
    /// <summary>Height of each element that <see cref="Place"/> adds.</summary>
    const float kHeight = 80;

    [Theory]
    [InlineData(0, "")]
    [InlineData(40, "covered")] // one letter at the end
    [InlineData(300, "covered")]
    public void Look_reports_a_text_as_covered_as_soon_as_one_letter_is_hidden(float hidden, string found) => Assert.Equal(found, Find(stand =>
    {
        const float textWidth = 300;
        Words(stand, "PLAY NOW", textWidth);
        // Covers the end of the text.
        Surface(stand, x: (textWidth - hidden) / 2, width: hidden);
    }));

    [Fact]
    public void Look_accepts_a_covered_text_if_the_element_above_it_states_a_reason() => Assert.Equal("", Find(stand =>
    {
        Words(stand, "PLAY NOW", 300);
        Surface(stand, x: 0, width: 300).Add<MayCover>().Why = "The curtain falls";
    }));

    [Fact]
    public void Look_ignores_elements_that_only_pass_over_a_text_at_any_game_speed() => Assert.Equal("", Find(stand =>
    {
        Clock.Speed = 0.1f;
        Words(stand, "PLAY NOW", 300);
        Surface(stand, x: 0, width: 300).Rect!.SlideTo(x: 800, y: null, time: 0.8f).With(Ease.Linear);
    }, seconds: 1));

    [Theory]
    [InlineData(0, "covered")]
    [InlineData(800, "")] // readable in between
    public void Look_reports_a_text_only_if_it_stays_covered_all_the_time(float away, string found) => Assert.Equal(found, Find(stand =>
    {
        Words(stand, "CAROUSEL", 300);
        var panel = Surface(stand, x: 0, width: 300).Rect!;
        Tween.Row(panel.SlideTo(x: away, y: null, time: 0.3f), Tween.Wait(0.3f), panel.SlideTo(x: 0, y: null, time: 0.3f));
    }, seconds: 1));

    [Theory]
    [InlineData(600, 60, "")]
    [InlineData(60, 60, "cut")]
    [InlineData(120, 30, "cut")] // it goes on in the next line
    public void Look_reports_a_word_that_does_not_fit(float width, float fontSize, string found) =>
        Assert.Equal(found, Find(stand => Words(stand, "Supercalifragilistic", width, fontSize)));

    [Theory]
    [InlineData("Puffi..", "cut")]
    [InlineData("Puffinella..", "")]
    public void Look_reports_a_shortened_name_of_which_too_little_is_left(string name, string found) =>
        Assert.Equal(found, Find(stand => Words(stand, name, 600)));

    [Theory]
    [InlineData(false, false, "bare")]
    [InlineData(true, false, "")]
    [InlineData(false, true, "")]
    public void Look_reports_a_bare_text_over_a_busy_match_unless_it_flies_by(bool hasPlate, bool flies, string found) => Assert.Equal(found, Find(stand =>
    {
        new Node("Camera").Add<Camera>();
        for (int x = -4; x <= 4; x++)
        {
            var guard = new Node("Guard").Add<Image>();
            guard.Sprite = Content.Get<Sprite>("head_guard_big");
            guard.Node.Position = new(x, 0);
        }
        if (hasPlate) Surface(stand, x: 0, width: 600);
        if (flies) stand.Add<MayCover>().Why = "They fly into the score";
        Words(stand, "PLAY NOW", 300);
    }));

    [Fact]
    public void Look_reports_a_button_whose_middle_is_covered() => Assert.Equal("taken", Find(stand =>
    {
        Place(stand, x: 0, width: 300).Add<Button>();
        Surface(stand, x: 0, width: 100);
    }));

    [Theory]
    [InlineData("primary", "")]
    [InlineData("primary-ring", "ring")]
    public void Look_reports_a_highlight_ring_on_a_button_that_Enter_does_not_press(string style, string found) => Assert.Equal(found, Find(stand =>
    {
        stand.Add<Page>();
        Place(stand, x: 0, width: 300).Add<Button>().Style = style;
    }));

    /// <summary>A screen that isn't on the stack, so that no key reaches it.</summary>
    sealed class Page : Client.PopUp
    {
        public override void OnPush(Data data) { }
        public override void OnPop() { }
    }

    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(-300, 0, "")] // further down the list
    [InlineData(0, 60, "cut")]
    [InlineData(30, 0, "cut")] // above its first row
    public void Look_reports_a_picture_in_a_list_that_no_scrolling_shows_completely(float up, float aside, string found) => Assert.Equal(found, Find(stand =>
    {
        const float contentHeight = 600;
        // The content begins at the upper edge of the list, and the card at the upper edge of the content.
        var list = Place(stand, x: 0, width: 300).Add<ScrollView>();
        list.Content = Place(list.Node, x: 0, width: 300);
        list.Content.Rect!.Pivot = new(0.5f, 1);
        list.Content.Rect.Size = new(300, contentHeight);
        list.Content.Rect.Position = new(0, kHeight / 2);
        var card = Place(list.Content, x: aside, width: 240).Add<Panel>();
        card.Rect.Position = new(aside, (contentHeight - kHeight) / 2 + up);
        card.Style = "pale";
    }));

    /// <summary>
    /// Draws a picture and returns what is wrong with it. The engine runs on a thread of its own, since it replaces the synchronisation context there.
    /// </summary>
    /// <param name="seconds">Time for which a fault must stay to count; 0 to count all.</param>
    static string Find(Action<Node> draw, float seconds = 0)
    {
        var findings = new List<Finding>();
        Exception? trouble = null;
        var thread = new Thread(() =>
        {
            try { Look(draw, findings, seconds); }
            catch (Exception error) { trouble = error; }
        });
        thread.Start();
        thread.Join();
        if (trouble is not null) throw new InvalidOperationException("The command look has failed", trouble);
        return string.Join(' ', findings.Select(finding => finding.What));
    }

    static void Look(Action<Node> draw, List<Finding> findings, float seconds)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        App.Start(new AppOptions(GameFolders.Content, data.FullName, Headless: true, Seed: 1));
        // An invisible panel that fills the window, to which the elements are added.
        var stand = Content.Get<Template>("PopupDim")!.Make();
        stand.Get<Panel>()!.Alpha = 0;
        stand.Get<Panel>()!.Touchable = false;
        draw(stand);
        foreach (object? frame in FrameLook.Look(seconds, findings)) App.Advance(1 / 30f);
        App.Quit();
        EndedGame.Delete(data);
    }

    static void Words(Node stand, string text, float width, float fontSize = 60)
    {
        var label = Place(stand, x: 0, width).Add<Label>();
        label.Text = text;
        label.Style = "title";
        label.Size = fontSize;
    }

    static Node Surface(Node stand, float x, float width)
    {
        var node = Place(stand, x, width);
        node.Add<Image>().Color = new(1, 0, 0);
        return node;
    }

    static Node Place(Node stand, float x, float width)
    {
        var node = new Node("Thing", stand);
        node.Rect!.Size = new(width, kHeight);
        node.Rect.Position = new(x, 0);
        return node;
    }
}
