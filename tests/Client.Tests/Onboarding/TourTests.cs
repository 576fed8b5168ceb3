/*
 * Checks when a guided tour begins, how its frame passes on taps and when a tour counts as seen. A
 * control takes part through a TutorialItem with an id and a screen, which Mark adds. ShowTour
 * sets the number of matches, asks TutorialManager for the tour that is due, posts it to the app
 * and lets the clock run before it reads the panel. What was seen is kept in LocalStorage, so the
 * constructor empties it before Start makes the panel, and the calls within a test build on each
 * other.
 */
using Engine;
using Tarsel;
using Tarsel.Analytics;
using VelMora;

namespace Client.Tests;

/// <summary>The guided tours through the menus.</summary>
public sealed class TourTests : IDisposable
{
    /// <summary>The first ten letters of each tour's text, as <see cref="ShowTour"/> returns them.</summary>
    const string kMissionsTour = "Small jobs", kModesTour = "Tired of s", kPartyTour = "Friends ma";

    readonly TestGame mGame = TestGame.BeforeTest();

    public TourTests()
    {
        LocalStorage.InitializeProvider();
        LocalStorage.Instance.DeleteAll();
        AssetDLCManager.Initialize();
        Start();
    }

    static TutorialPanel Panel => (TutorialPanel)TutorialManager.Instance!.tutorialView;

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_guided_tours_are_loaded_in_their_order()
    {
        // The list pattern fixes only the first tour, so tours can be added behind it without
        // breaking this test.
        Assert.True(Content.Get<TutorialSettings>("set-001") is { id: "set-001", tutorials: [{ id: "guide.missions" }, ..] });
    }

    [Fact]
    public void Each_tour_is_shown_once_when_enough_matches_were_played_and_its_control_is_there()
    {
        Assert.Equal("", ShowTour(matches: 3));
        var missions = AddControl("home.missions");
        var mode = AddControl("home.mode");
        // Now the controls are there, but three matches are too few. The fourth makes the first
        // tour due.
        Assert.Equal("", ShowTour(matches: 3));
        Assert.Equal(kMissionsTour, ShowTour(matches: 4));

        // This canvas raises the control above the dark overlay.
        Assert.NotNull(missions.Node.Get<Canvas>());

        // A tap on the frame does the same as a tap on the control.
        int taps = 0;
        missions.Tapped += () => taps++;
        TapFrameOn(missions.Node);
        // One tap on the frame runs the control's own handler once and ends the tour, which also
        // takes the added canvas away again.
        Assert.Equal((1, false), (taps, Panel.IsShowing()));
        Assert.Null(missions.Node.Get<Canvas>());
        // The first tour is seen, and five matches are too few for the second one, although its
        // control is there. At nine it is due.
        Assert.Equal("", ShowTour(matches: 5));

        // A tour that the player dismisses counts as seen, also after a restart.
        Assert.Equal(kModesTour, ShowTour(matches: 9));
        Panel.Node.Find("Mask")!.Get<Button>()!.Tap();
        Assert.Equal("", ShowTour(matches: 9));
        // The controls hang below the manager's node and go with it, so they are added again after
        // the restart. Storage is kept, which is what the next check relies on.
        TutorialManager.Instance!.Node.Destroy();
        Start();
        AddControl("home.missions");
        AddControl("home.mode");
        Assert.Equal("", ShowTour(matches: 9));

        // The tour about parties goes on in another screen. If that screen doesn't open, the tour begins anew.
        var party = AddControl("home.party");
        Assert.Equal(kPartyTour, ShowTour(matches: 9));
        TapFrameOn(party.Node);
        Assert.Equal(kPartyTour, ShowTour(matches: 9));
        TapFrameOn(party.Node);
        var code = AddControl("party.code", "party").Node;
        // The control has to be marked before the screen is reported: the clock doesn't run
        // between this call and the check, so the frame must be on the control at once.
        TutorialManager.Instance!.OnScreenShown("party");
        Assert.NotNull(code.GetBelow<TutorialHighlightItem>());
        TapFrameOn(code);
        Assert.Equal("", ShowTour(matches: 9));
    }

    [Fact]
    public void A_tour_of_several_screens_is_not_shown_again_after_the_player_has_dismissed_it()
    {
        AddControl("home.party");
        Assert.Equal(kPartyTour, ShowTour(matches: 9));
        // Dismissing the first step counts for the whole tour. That differs from tapping the frame
        // when the next screen doesn't open, after which the tour begins anew.
        Panel.Node.Find("Mask")!.Get<Button>()!.Tap();
        Assert.Equal("", ShowTour(matches: 9));
    }

    [Fact]
    public void A_tap_on_the_frame_of_a_tour_works_like_a_tap_on_the_control_inside_it()
    {
        var field = new Node("Field", TutorialManager.Instance!.Node).Add<InputField>();
        Show(field);
        Assert.True(field.IsFocused);
        var toggle = new Node("Switch", TutorialManager.Instance!.Node).Add<Toggle>();
        Show(toggle);
        Assert.True(toggle.IsOn);
        var tab = new Node("Tab", TutorialManager.Instance!.Node).Add<TabButton>();
        var chosen = false;
        tab.onTabSelected = () => chosen = true;
        tab.InitTab(new Node("Tabs").Add<TabGroup>());
        Show(tab);
        Assert.True(chosen);

        static void Show(Component control)
        {
            LocalStorage.Instance.DeleteAll(); // so that the tour is shown once more
            Mark(control.Node, "home.missions", "home");
            // Four matches make the tour of home.missions due, so each control in turn is marked
            // with that id, whatever kind of control it is.
            Assert.NotEqual("", ShowTour(matches: 4));
            TapFrameOn(control.Node);
            // Takes the mark off, so that the next control is the only one with this id.
            control.Node.Get<TutorialItem>()!.Destroy();
        }
    }

    [Fact]
    public void A_tour_shows_a_control_with_its_own_canvas_as_a_copy_above_the_dark_overlay()
    {
        var missions = AddControl("home.missions");
        // Because of this canvas the tour shows a copy, instead of raising the control itself with
        // an added canvas as in the tests above.
        missions.Node.Add<Canvas>();
        missions.Rect.Size = new(200, 100);
        missions.Node.WorldPosition = new(700, 400);
        bool isTapped = false;
        missions.Tapped += () => isTapped = true;
        Assert.NotEqual("", ShowTour(matches: 4));
        Assert.Equal(missions.Rect.Box, Copy()!.Rect!.Box);
        // A TutorialItem on the copy would be a second one with the control's id.
        Assert.Empty(Copy()!.GetAllBelow<TutorialItem>());

        // The copy follows the control and disappears with it.
        missions.Rect.Size = new(300, 90);
        missions.Node.WorldPosition = new(500, 600);
        App.Advance(0.1f);
        Assert.Equal(missions.Rect.Box, Copy()!.Rect!.Box);
        missions.Node.Active = false;
        // The panel closes as soon as the control is inactive, without any time passing. The tour
        // doesn't count as seen by this, so it comes back below once the control is active.
        Assert.Equal((null, false), (Copy(), Panel.IsShowing()));
        missions.Node.Active = true;
        Assert.NotEqual("", ShowTour(matches: 4));

        // The frame is looked up below the panel, where the copy is, yet the tap must reach the
        // handler of the real control.
        TapFrameOn(Panel.Node);
        Assert.Equal((true, false, null), (isTapped, Panel.IsShowing(), Copy()));

        // The copy is found by the name of the control's node, which AddControl sets to the id.
        static Node? Copy() => Panel.Node.Find("home.missions");
    }

    [Fact]
    public void A_tour_closes_when_its_control_disappears_and_is_shown_again_later()
    {
        var missions = AddControl("home.missions");
        Assert.NotEqual("", ShowTour(matches: 4));
        missions.Node.Destroy();
        Assert.False(Panel.IsShowing());
        // The tour is still unseen here, but without its control it isn't due. Adding the control
        // again brings it back.
        Assert.Equal("", ShowTour(matches: 4));
        AddControl("home.missions");
        Assert.NotEqual("", ShowTour(matches: 4));
    }

    [Fact]
    public void A_tour_step_with_a_time_limit_closes_by_itself_and_counts_as_seen()
    {
        AddControl("home.missions");
        // The steps of ShowTour are written out here because the time limit has to be set between
        // choosing the tour and beginning it.
        AnalyticsParameterTracking.SetTotalMatchesWon(4);
        var begin = TutorialManager.NextTourAtHome()!;
        // NextTourAtHome has already chosen the tour, but hasn't begun it.
        TutorialManager.Instance!.GetCurrentTutorial()!.steps[0].timeOutSeconds = 3;
        App.Post(begin);
        // 2.5 seconds are within the limit of 3; one more second makes 3.5 and exceeds it.
        App.Advance(2.5f);
        Assert.True(Panel.IsShowing());
        App.Advance(1);
        Assert.False(Panel.IsShowing());
        Assert.Equal("", ShowTour(matches: 4));
    }

    [Fact]
    public void Tours_count_the_matches_on_this_computer_and_popups_count_those_of_the_account()
    {
        AnalyticsParameterTracking.SetTotalMatchesWon(4);
        Assert.Equal(4, ConditionExpression.GetCurrentValueForKey("totalMatchPlayed", ConditionKeyType.LocalKey));
        // The key has the same name, but the four matches set above must not show up here.
        Assert.Equal(0, Tarsel.Core.ConditionEvaluator.GetCurrentValueForKey("totalMatchPlayed", ""));
    }

    /// <summary>
    /// The fifth value is what the lookup returns for the condition's key. A null counts as 0 for
    /// numbers and as false for bool, so 0 &lt; 1 and false != true are both met, while 0.25 &gt;
    /// 0.5 is not.
    /// </summary>
    [Theory]
    [InlineData("int", ">=", "4", 4, true)]
    [InlineData("int", "<", "1", null, true)]
    [InlineData("float", ">", "0.5", 0.25f, false)]
    [InlineData("bool", "!=", "true", null, true)]
    [InlineData("string", "!=", "cat", "cat", true)] // texts must be equal, whatever the operator is
    [InlineData("Int", ">=", "0", 4, false)] // unknown type
    public void Tour_conditions_treat_unknown_values_as_zero_or_false(string type, string comparison, string value, object? known, bool isMet) =>
        Assert.Equal(isMet, new TutorialCondition { valueType = type, conditionOperator = comparison, value = value }.IsConditionMet((_, _) => known));

    /// <summary>
    /// Makes the panel and gives it half a second to get ready. A test can call this again after
    /// destroying the manager to act out a restart.
    /// </summary>
    static void Start()
    {
        Content.Get<Template>("TutorialPanel")!.Make();
        App.Advance(0.5f);
    }

    /// <summary>
    /// Places the control below the manager's node, so it disappears when the manager is destroyed.
    /// </summary>
    static Button AddControl(string id, string screen = "home")
    {
        var button = new Node(id, TutorialManager.Instance!.Node).Add<Button>();
        Mark(button.Node, id, screen);
        return button;
    }

    static void Mark(Node node, string id, string screen)
    {
        var item = node.Add<TutorialItem>();
        item.id = id;
        item.screen = screen;
    }

    /// <summary>
    /// A tour must be showing on this node or on one below it; without a frame there, the call
    /// fails with a null reference.
    /// </summary>
    static void TapFrameOn(Node node) => node.GetBelow<TutorialHighlightItem>()!.Node.Get<Button>()!.Tap();

    /// <summary>Shows the tour that is due at home after this many matches, and returns the first ten letters of its text; empty if no tour is due.</summary>
    static string ShowTour(int matches)
    {
        AnalyticsParameterTracking.SetTotalMatchesWon(matches); // no others were played
        if (TutorialManager.NextTourAtHome() is { } begin) App.Post(begin);
        App.Advance(0.1f);
        // This reads the panel rather than the result above, so a tour left open by an earlier
        // call is reported too. A text shorter than ten letters would throw.
        return Panel.IsShowing() ? Panel.Node.Find("Instruction")!.Get<Label>()!.Text[..10] : "";
    }
}
