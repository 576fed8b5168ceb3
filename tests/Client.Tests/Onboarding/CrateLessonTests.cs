/*
 * Drives the crate tutorial with simulated taps on three crate slots, one for each step, and
 * checks which slot carries the hand, whether the screen is blocked and how far the saved step
 * counter has come. The constructor depends on its order: storage is emptied before the game
 * boots, and the slots are made after that, since they hang beside the tutorial's node. The tests
 * then start the tutorial or the reminder, let the clock run and read the outcome through Lit and
 * mTaps.
 */
using System.Numerics;
using Engine;
using Tarsel;
using static Client.CrateTutorialSteps;

namespace Client.Tests;

/// <summary>Tests the tutorial that leads a new player from the first crate to the hero's next level.</summary>
public sealed class CrateLessonTests : IDisposable
{
    /// <summary>Seconds to wait after a step has appeared, since the tutorial ignores clicks beside the highlighted button at first.</summary>
    const float kSettleTime = 1.5f;

    /// <summary>
    /// The buttons lie at a height of 700, so a tap at 200 hits none of them.
    /// </summary>
    static readonly Vector2 sBeside = new(1500, 200);

    readonly TestGame mGame = TestGame.BeforeTest();
    readonly Dictionary<CrateTutorialSteps, Node> mButtons = [];
    int mTaps;

    public CrateLessonTests()
    {
        LocalStorage.InitializeProvider();
        LocalStorage.Instance.DeleteAll();
        TestGame.Boot();
        Profile.IsFirstTimeTutorialShowed = true;
        foreach (var step in (CrateTutorialSteps[])[CrateTap, CrateStartUnlock, CrateGemUnlockHint])
        {
            Node button = Content.Get<Template>("CrateSlot")!.Make(Lesson.Node.Parent!);
            mButtons[step] = button;
            button.Get<CrateTutorialObject>()!.tutorialStep = step;
            button.WorldPosition = new(300 + 300 * (int)step, 700);
            button.Get<Button>()!.Tapped += () => mTaps++;
        }
    }

    static CrateTutorial Lesson => CrateTutorial.Instance!;
    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_crate_tutorial_marks_one_button_after_the_other_and_blocks_all_others()
    {
        Lesson.CheckCrateTutorial(shouldReset: true);
        foreach (var step in mButtons.Keys)
        {
            // This is shorter than kSettleTime, so the taps on the other buttons are ignored.
            // After 1.5 seconds the first of them would free the screen, as the next test shows.
            App.Advance(0.5f);
            Assert.Equal($"{step}", Lit());
            int taps = mTaps;
            foreach (var other in mButtons.Where(button => button.Key != step)) Hand.Tap(other.Value);
            Assert.Equal((taps, $"{step}"), (mTaps, Lit()));
            Hand.Tap(mButtons[step]);
            // The saved counter holds the number of the step just done plus one.
            Assert.Equal((taps + 1, (int)step + 1), (mTaps, Profile.CrateFTUECount));
        }
        Assert.Equal("", Lit());
    }

    [Fact]
    public void A_first_click_beside_the_marked_button_frees_the_screen_and_a_second_ends_the_tutorial()
    {
        Lesson.CheckCrateTutorial(shouldReset: true);
        App.Advance(kSettleTime);
        Hand.Tap(sBeside);
        Assert.Equal(("CrateTap", false), (Lit(), Lesson.IsBlocking));
        App.Advance(kSettleTime);
        // The screen is free by now, so this tap reaches its button and is counted, and as the
        // second tap beside the marked button it also ends the tutorial.
        Hand.Tap(mButtons[CrateGemUnlockHint]);
        Assert.Equal((1, ""), (mTaps, Lit()));
        Lesson.CheckCrateTutorial(shouldReset: true);
        App.Advance(kSettleTime);
        Assert.Equal(("", true), (Lit(), CrateTutorial.IsOff));
    }

    [Fact]
    public void The_reminder_of_an_unopened_crate_appears_a_few_times_and_blocks_nothing()
    {
        int reminders = 0;
        // The limit of 20 keeps the test from running forever if the reminders don't stop; the
        // count below is then wrong and the test fails.
        while (reminders < 20)
        {
            Lesson.CheckForCrateReminder(mButtons[CrateTap]);
            App.Advance(0.5f);
            if (Lit() == "") break;
            Assert.False(Lesson.IsBlocking);
            Hand.Tap(mButtons[CrateTap]);
            Assert.Equal("", Lit());
            reminders++;
        }
        Assert.Equal((CrateTutorial.kLastReminder + 1, 0), (reminders, Profile.CrateFTUECount)); // reminders are numbered from 0
    }

    /// <summary>The steps whose buttons a hand points at.</summary>
    string Lit() => string.Join(' ', mButtons.Where(button => button.Value.Find("TutorialHand") is { IsActive: true }).Select(button => button.Key));
}
