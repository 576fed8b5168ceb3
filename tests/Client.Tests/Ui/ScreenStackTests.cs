/*
 * Exercises UIManager, the stack of screens, with small screens written as XML into a temporary
 * content folder. The constructor writes the files, starts a game on that folder, makes the
 * manager and lets the game manager start; each test then queues pushes and pops and moves the
 * game's clock with App.Advance. Stack lists the open screens from the top, and most screens are
 * SlowScreen objects with chosen delays. Further tests cover alerts, the back key, the Enter key
 * with its ring, and tasks that wait for a screen to close.
 */
using Engine;
using QZ_MiniTasks;

namespace Client.Tests;

public sealed class ScreenStackTests : IDisposable
{
    const string kManager = """
        <Node name="Screens"><UIManager rootCanvas="#Root"/><MainKey/><Node name="Root" rect="stretch"><Canvas/></Node></Node>
        """;

    /// <summary>
    /// Each key serves as file name, template name and node name, and PopUp.Id finds the screen by
    /// it. The attributes choose the behaviour under test: time delays opening and closing, anime
    /// names an animator, and the override values place a screen in the drawing order regardless of
    /// when it opened.
    /// </summary>
    static readonly Dictionary<string, string> sScreens = new()
    {
        ["Quick"] = "<SlowScreen/>",
        ["Slow"] = """<SlowScreen time="0.1"/>""",
        ["Moving"] = """<SlowScreen anime="#" showBg="yes"/><Animator data="Popup"/>""",
        ["Sinking"] = """<SlowScreen anime="#"/><Animator data="Lift"/>""",
        ["Kept"] = """<SlowScreen keepCached="yes" showBg="yes"/>""",
        ["Late"] = """<SlowScreen/><QZ_AndroidBackKeyManager mCloseButton="#Next" mMustShow="yes"/><Button name="Next" rect="90 90" active="no"/>""",
        ["Alert"] = """
            <SlowScreen overrideManagedSorting="yes" overrideSortValue="900"/>
            <QZ_AndroidBackKeyManager mCloseButton="#Next"/><Button name="Next" rect="90 90"/>
            """,
        ["Page"] = """<SlowScreen/><QZ_AndroidBackKeyManager mCloseButton="#Next"/><Button name="Next" rect="90 90"/>""",
        ["Written"] = """<SlowScreen/><InputField name="Code" rect="90 90" cancelled="#Next.Tap"/><Button name="Next" rect="90 90"/>""",
        ["SceneLoadingScreen"] = """<SlowScreen overrideManagedSorting="yes" overrideSortValue="800"/><Button name="Next" rect="90 90"/>""",
        ["Till"] = """
            <SlowScreen anime="#"/><Animator data="Popup"/>
            <QZ_AndroidBackKeyManager mCloseButton="#Next"/><Button name="Next" rect="90 90"/>
            """,
        ["Hud"] = """<QZ_AndroidBackKeyManager mCloseButton="#Next" mMustShow="yes" mIsPermanent="yes"/><Button name="Next" rect="90 90"/>""",
        ["Winners"] = """<SlowScreen playsOn="yes"/>""",
        ["Presents"] = """
            <SlowScreen/><Node name="Present" rect="top 0 -8 620 200"><RewardCard/><Label rect="bottom 90 40" text="2"/></Node>
            <Image name="Map" rect="top 0 -240 620 200"><MustShow/></Image>
            <Node name="Banner" rect="top 0 -8 620 100"><QuietPlace/></Node>
            """,
        ["Broken"] = """<SlowScreen fails="yes"/>""",
        ["Results"] = """
            <SlowScreen/><Button name="Home" rect="left 90 90"><MainButton/></Button>
            <Button name="Replay" rect="90 90" style="primary-ring"><MainButton mBeginsMatch="yes"/></Button>
            """,
        ["Prize"] = """<SlowScreen/><Panel rect="stretch"/><Button name="Take" rect="90 90" style="primary-ring"/>""",
        ["Offer"] = """<SlowScreen/><Panel rect="stretch"/><Button name="Buy" rect="90 90" style="primary-ring"><MainButton/></Button>""",
        ["DefaultAlertDialog"] = """
            <QZ_DefaultAlertDialog mAlertMessageTxt="#Message" mPosBtn="#Positive" mNegBtn="#Negative" mCloseBtn="#Close"/>
            <Label name="Message" rect="90 90"/><Button name="Positive" rect="90 90"/><Button name="Negative" rect="90 90"/><Button name="Close" rect="90 90"/>
            """,
        ["ScreenBgWidget"] = "<SlowScreen/>",
        ["Home_Screen"] = "<SlowScreen/>",
    };

    readonly DirectoryInfo mContent = Directory.CreateTempSubdirectory("quorrels-screens-");
    readonly TestGame mGame;
    readonly UIManager mScreens;

    /// <summary>
    /// The files have to exist before the game starts on the folder, and the manager's template can
    /// be made only after that.
    /// </summary>
    public ScreenStackTests()
    {
        foreach (var (name, inside) in sScreens) Write($"screens/{name}.xml", $"""<Node name="{name}" rect="stretch">{inside}</Node>""");
        Write("screens/Manager.xml", kManager);
        Write("animations/Lift.xml", """
            <Animations>
              <Clip name="Rise" length="0.1"/><State name="POPOUT" clip="Rise"/>
              <Clip name="Sink" length="0.5"/><State name="POPIN" clip="Sink"/>
            </Animations>
            """);
        // The temporary folder takes the place of the game's content, so the real files that these
        // tests rely on are copied into it, such as the Popup animation and the Hint_Slide sound.
        foreach (var used in (string[])["animations/Popup.xml", "sounds/Hint_Slide.json", "rules/lobby.json", "art/ui/styles.json"])
            Write(used, File.ReadAllText(Path.Combine(GameFolders.Content, used)));
        mGame = TestGame.BeforeTest(mContent.FullName);
        mScreens = Content.Get<Template>("Manager")!.Make().Get<UIManager>()!;
        // Creates the game manager, which the first screen needs. If it were created during a test, its endless loops would keep the test from ending.
        App.Post(() => GameManager.GetInstance());
        // Posted actions run while the clock advances, so this step creates the game manager
        // before the test body begins.
        App.Advance(0.1f);
    }

    public void Dispose()
    {
        // The game uses the folder as its content, so it ends before the folder is deleted.
        mGame.Dispose();
        mContent.Delete(recursive: true);
    }

    [Fact]
    public void A_banner_covers_neither_the_present_nor_the_map()
    {
        Open("Presents");
        App.Advance(0.1f);
        var screen = mScreens.GetTopScreen()!.Node;
        // The banner starts at the same offset as the present and therefore overlaps it, so the
        // checks below pass only if this call moves it.
        screen.Find("Banner")!.Get<QuietPlace>()!.MoveToBestPosition();
        var banner = screen.Find("Banner")!.Rect!.Box;
        Assert.False(banner.Overlaps(screen.Find("Present")!.Rect!.Box));
        Assert.False(banner.Overlaps(screen.Find("Map")!.Rect!.Box));
    }

    [Fact]
    public void Screens_open_and_close_one_after_the_other_and_the_top_one_is_known()
    {
        var slow = Open("Slow");
        Open("Quick");
        // A push is only queued: Quick has to wait for Slow, which needs 0.1 s to open. The 0.3 s
        // that follow are enough for both.
        Assert.Null(mScreens.GetScreen(new PopUp.Id("Quick")));
        App.Advance(0.3f);
        Assert.Equal(["Quick", "Slow"], Stack());
        mScreens.QueuePop(slow, callback: null);
        App.Advance(0.3f);
        Assert.Equal(["Quick"], Stack());
        var quick = (SlowScreen)mScreens.GetTopScreen()!;
        Open("Quick");
        // Pushing the screen that is already on top refreshes it within the call and creates no
        // second copy, so "push" appears once.
        Assert.Equal(["push", "focus", "refresh"], quick.Heard);

        Open("Slow");
        mScreens.CloseScreen(quick.id);
        Assert.True(mScreens.ShowsAnything);
        mScreens.CloseScreen(slow);
        Assert.False(mScreens.ShowsAnything); // both screens are still open, but queued to close
    }

    [Fact]
    public void A_screen_closes_after_its_own_closing_animation()
    {
        // The closing clip of this screen, Sink in Lift.xml, lasts 0.5 s. The screen must
        // therefore still be in the stack after 0.4 s and be gone after 0.6 s.
        var sinking = Open("Sinking");
        mScreens.CloseScreen(sinking);
        App.Advance(0.4f);
        Assert.Equal(["Sinking"], Stack());
        App.Advance(0.2f);
        Assert.Empty(Stack());
    }

    [Fact]
    public void A_screen_opens_with_a_sound_unless_another_one_was_just_played()
    {
        var sounds = QZ_SoundManager.Instance;
        var speaker = sounds.Node.Get<SoundSource>()!;
        sounds.PlayAudioClip("Hint_Slide");
        App.Advance(0.2f);
        var moving = Open("Moving");
        // A start time before the present moment means that opening the screen started no new
        // sound, because Hint_Slide had begun 0.2 s earlier. The second opening comes more than a
        // second later and must start one at once.
        Assert.True(speaker.LastStartTime < Clock.AppNow);
        mScreens.CloseScreen(moving);
        App.Advance(1);
        Open("Moving");
        Assert.Equal(Clock.AppNow, speaker.LastStartTime);
    }

    [Fact]
    public void A_screen_can_be_replaced_by_one_that_is_already_open_below_it()
    {
        var below = Open("Quick");
        Open("Slow");
        App.Advance(0.3f);
        // Quick is already open under Slow. Hiding Slow must bring that screen to the top, and the
        // exact comparison would reveal a second Quick or a Slow that stayed.
        mScreens.QueuePush(below, shouldHideCurrentScreen: true);
        App.Advance(1);
        Assert.Equal(["Quick"], Stack());
    }

    [Fact]
    public void Two_questions_are_asked_one_after_the_other_and_a_plain_message_comes_last()
    {
        List<string> answered = [];
        Ask("first", () => answered.Add("first"));
        Ask("second", () => answered.Add("second"));
        // All three pushes use the same dialog id and differ just in their data, so they must wait
        // for each other instead of overwriting the open dialog. This one has no callbacks, which
        // makes it a plain message.
        mScreens.QueuePush(ScreenId.DefaultAlertDialogId, new() { ["data"] = new DefaultAlertInfo { message = "By the way" } });
        for (var i = 0; i < 2; i++)
        {
            App.Advance(0.1f);
            mScreens.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId)!.OnNegBtnClick();
        }
        App.Advance(0.1f);
        Assert.Equal(["first", "second"], answered);
        Assert.Equal("By the way", mScreens.GetTopScreen()!.Node.Find("Message")!.Get<Label>()!.Text);
    }

    [Fact]
    public void The_button_that_says_yes_to_a_question_is_highlighted_on_the_right()
    {
        string yes = QZ_UI_Screen_Strings.YES, no = QZ_UI_Screen_Strings.NO;
        // Either button of the dialog can carry the yes. In the second round the positive button
        // says no and the negative one says yes, and still the yes must come last and have the
        // primary style.
        foreach (var (first, second) in ((string, string)[])[(yes, no), (no, yes)])
        {
            mScreens.QueuePush(ScreenId.DefaultAlertDialogId, new()
            {
                ["data"] = new DefaultAlertInfo { onClickOfPosBtn = () => { }, posBtnText = first, onClickOfNegBtn = () => { }, negBtnText = second },
            });
            App.Advance(0.1f);
            var alert = mScreens.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId)!;
            // The order of the child nodes stands for the order from left to right, so the
            // sequence itself is part of the comparison.
            var fromLeftToRight = alert.Node.Children.Where(child => child.Name is "Positive" or "Negative").Select(child => child.Get<Button>()!);
            Assert.Equal([(no, "secondary"), (yes, "primary")], fromLeftToRight.Select(button => (button.Text, button.Style)));
            alert.OnNegBtnClick();
            App.Advance(1);
        }
    }

    [Fact]
    public void A_message_is_not_lost_behind_an_answered_alert_that_stays_until_the_next_screen()
    {
        // With allowCloseOnBtnTap set to false the dialog stays open after the answer. The message
        // queued next uses the same dialog, and the page then replaces the current screen; the
        // message must still end up on top.
        mScreens.QueuePush(ScreenId.DefaultAlertDialogId, new()
        {
            ["data"] = new DefaultAlertInfo { message = "The room is gone", onClickOfNegBtn = () => { }, allowCloseOnBtnTap = false },
        });
        App.Advance(0.1f);
        mScreens.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId)!.OnNegBtnClick();
        mScreens.QueuePush(ScreenId.DefaultAlertDialogId, new() { ["data"] = new DefaultAlertInfo { message = "By the way" } });
        mScreens.QueuePush(new PopUp.Id("Page"), shouldHideCurrentScreen: true);
        App.Advance(0.3f);
        Assert.Equal("By the way", mScreens.GetTopScreen()!.Node.Find("Message")?.Get<Label>()?.Text);
    }

    [Fact]
    public void An_alert_stays_in_front_when_the_screen_below_it_is_replaced()
    {
        Open("Quick");
        Ask("Why it failed", () => { });
        // The alert is on top at this moment, yet the screen to hide is Quick below it. The later
        // push of the home screen must not cover the alert either.
        mScreens.QueuePush(new PopUp.Id("Page"), shouldHideCurrentScreen: true);
        App.Advance(0.3f);
        Assert.Equal(["DefaultAlertDialog", "Page"], Stack());
        mScreens.QueuePush(ScreenId.HomeScreenId);
        App.Advance(0.3f);
        Assert.Equal("DefaultAlertDialog", Stack()[0]);
    }

    [Fact]
    public void The_back_key_does_nothing_until_the_next_button_appears()
    {
        Open("Late");
        App.Advance(0.3f);
        // Find also returns inactive nodes, so the handler can be attached before the button
        // appears. BackKeyPressed acts within the call, which is why the taps are counted without
        // advancing the clock.
        var next = mScreens.GetTopScreen()!.Node.Find("Next")!;
        var taps = 0;
        next.Get<Button>()!.Tapped += () => taps++;
        QZ_AndroidBackKeyManager.BackKeyPressed();
        Assert.Equal(0, taps);
        next.Active = true;
        QZ_AndroidBackKeyManager.BackKeyPressed();
        Assert.Equal(1, taps);
    }

    [Fact]
    public void A_closing_screen_does_not_close_another_one_that_opened_meanwhile()
    {
        var moving = Open("Moving");
        App.Advance(1);
        mScreens.CloseScreen(moving);
        // Quick opens while Moving still plays its closing animation. When that animation ends,
        // Moving has to be removed, not whichever screen is on top by then.
        Open("Quick");
        App.Advance(1);
        Assert.Equal(["Quick"], Stack());
    }

    /// <summary>
    /// Runs twice in the same process. Static data of the first game must not affect the second one, whose clock shows the same times again.
    /// </summary>
    [Theory]
    [InlineData("one game")]
    [InlineData("another game of the same program")]
    public void The_back_key_acts_on_the_alert_and_not_on_screens_that_opened_behind_it(string game)
    {
        List<string> taps = [];
        InputField? code = null;
        // Alert has the sort value 900 and SceneLoadingScreen 800, so the screens that open after
        // the alert stay behind it. The back key has to follow what the player sees, not the order
        // of opening.
        foreach (var name in (string[])["Alert", "Page", "Written", "SceneLoadingScreen"])
        {
            Open(name);
            App.Advance(0.3f);
            // This is the screen that has just opened, although the alert is drawn in front of it.
            var opened = mScreens.GetTopScreen()!.Node;
            opened.Find("Next")!.Get<Button>()!.Tapped += () => taps.Add(name);
            if (name == "Written")
            {
                // The player is still writing when the loading screen opens.
                code = opened.Find("Code")!.Get<InputField>()!;
                code.Focus();
            }
        }
        // The key goes through the input queue rather than straight to BackKeyPressed, because the
        // focused text field could take it as well. Its cancelled event taps the Next button of
        // its own screen and would add "Written" to the list.
        InputQueue.Post(new(InputKind.KeyDown, Text: "Escape"));
        App.Advance(0.1f);
        InputQueue.Post(new(InputKind.KeyUp, Text: "Escape"));
        App.Advance(0.1f);
        Assert.True(taps is ["Alert"], $"In {game} the key has answered [{string.Join(", ", taps)}]");
        Assert.True(code!.IsFocused, "The text field should keep the focus");
    }

    /// <summary>Opens the results, in some cases with another screen in front of them, and presses Enter four times.</summary>
    /// <param name="pause">Seconds from one press to the next.</param>
    [Theory]
    [InlineData("Replay has the ring", "Results", 2, "Replay")]
    [InlineData("the prize closes first", "Prize", 2, "Take Replay")]
    [InlineData("the presses follow too quickly", "Prize", 0.6f, "Take")]
    [InlineData("no key may pay", "Offer", 2, "")]
    public void Enter_presses_the_button_with_the_ring_but_quick_presses_do_not_start_a_match(string why, string front, float pause, string pressed)
    {
        List<string> taps = [];
        // If the front screen is Results itself, Distinct leaves one name and the screen opens
        // just once.
        foreach (string name in ((string[])["Results", front]).Distinct())
        {
            var page = Open(name);
            App.Advance(0.3f);
            foreach (var button in mScreens.GetTopScreen()!.Node.GetAllBelow<Button>())
            {
                // The first handler records the press and the second closes the page it belongs
                // to, so the next press meets the screen below. The price on Buy makes that button
                // one that Enter must leave alone.
                button.Tapped += () => taps.Add(button.Node.Name);
                button.Tapped += () => mScreens.CloseScreen(page);
                if (button.Node.Name == "Buy") button.ShowPrice("5", Blank.Sprite);
            }
        }
        for (int press = 0; press < 4; press++)
        {
            InputQueue.Post(new(InputKind.KeyDown, Text: "Enter"));
            App.Advance(0.1f);
            InputQueue.Post(new(InputKind.KeyUp, Text: "Enter"));
            // The key is held for 0.1 s, so the rest of the pause brings the distance between two
            // presses to exactly the given value. At 0.6 s the first press takes the prize, and
            // the three after it come too soon to press Replay.
            App.Advance(pause - 0.1f);
        }
        Assert.True(string.Join(' ', taps) == pressed, $"{why}, but the key has pressed [{string.Join(' ', taps)}]");
        // Only presses that follow too quickly leave the results open and on top.
        if (mScreens.GetTopScreen()?.Node.Find("Replay")?.Get<Button>() is not { } replay) return;
        Assert.False(replay.HasRing, "There should be no ring while the key does nothing");
        // The last press was about 0.6 s before the previous check and is about 1.6 s old at the
        // next one, by which time the key must work again.
        App.Advance(1);
        Assert.True(replay.HasRing, "The ring should be back when the key works again");
    }

    [Theory]
    [InlineData("an event with a fee", false)]
    [InlineData("a free mode", true)]
    public void A_button_has_no_ring_while_a_hand_points_elsewhere(string chosen, bool isFree)
    {
        Open("Results");
        App.Advance(0.3f);
        var page = mScreens.GetTopScreen()!.Node;
        var replay = page.Find("Replay")!.Get<Button>()!;
        // The ring starts with the opposite value, so the assignment below is a real change made
        // while the hand is showing. A free mode must hold its ring back until the hand is gone,
        // and an event with a fee must not get its old ring back.
        replay.Ring = !isFree;
        var hand = new Node("Hand", page.Find("Home"));
        hand.Add<PointingHand>();
        App.Advance(0.1f);
        replay.Ring = isFree; // the player chooses another mode
        Assert.False(replay.HasRing, chosen);
        hand.Active = false;
        Assert.True(replay.HasRing == isFree, chosen);
    }

    [Fact]
    public void A_button_has_no_ring_if_a_hand_begins_to_point_right_after_quick_Enter_presses()
    {
        Open("Results");
        App.Advance(0.3f);
        var node = mScreens.GetTopScreen()!.Node;
        var hand = new Node("Hand", node.Find("Home")) { Active = false };
        hand.Add<PointingHand>();
        // Two presses 0.2 s apart put the key into its pause, which takes the ring away. The hand
        // appears during that pause, and the end of the pause must not bring the ring back while
        // the hand still points.
        for (int press = 0; press < 2; press++)
        {
            InputQueue.Post(new(InputKind.KeyDown, Text: "Enter"));
            App.Advance(0.1f);
            InputQueue.Post(new(InputKind.KeyUp, Text: "Enter"));
            App.Advance(0.1f);
        }
        hand.Active = true;
        App.Advance(2);
        Assert.False(node.Find("Replay")!.Get<Button>()!.HasRing);
        hand.Active = false;
        Assert.True(node.Find("Replay")!.Get<Button>()!.HasRing);
    }

    [Fact]
    public void The_question_whether_to_quit_disappears_when_another_screen_opens()
    {
        // With no screen open, the back key brings up the question through the default alert
        // dialog.
        QZ_AndroidBackKeyManager.BackKeyPressed();
        App.Advance(0.3f);
        Assert.Equal(["DefaultAlertDialog"], Stack());
        Open("Page");
        App.Advance(1);
        Assert.Equal(["Page"], Stack());
    }

    [Fact]
    public void The_back_key_does_not_ask_whether_to_quit_while_the_winners_are_shown()
    {
        // Winners sets playsOn, which SlowScreen returns as ContinuesByItself, and has no button
        // for the back key. The key must therefore leave the stack as it is.
        Open("Winners");
        App.Advance(0.3f);
        QZ_AndroidBackKeyManager.BackKeyPressed();
        App.Advance(0.3f);
        Assert.Equal(["Winners"], Stack());
    }

    [Fact]
    public void The_back_key_acts_on_the_open_screen_and_not_on_a_HUD_that_appears_below_it()
    {
        List<string> taps = [];
        Open("Page");
        App.Advance(0.3f);
        mScreens.GetTopScreen()!.Node.Find("Next")!.Get<Button>()!.Tapped += () => taps.Add("Page");
        // The HUD is made straight from its template and is not part of the manager's stack. It
        // registers for the back key after the page, so the latest arrival must not win here.
        Content.Get<Template>("Hud")!.Make().Find("Next")!.Get<Button>()!.Tapped += () => taps.Add("Hud");
        App.Advance(0.1f);
        QZ_AndroidBackKeyManager.BackKeyPressed();
        Assert.Equal(["Page"], taps);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_closing_screen_ignores_a_second_press(bool isReplaced)
    {
        var till = Open("Till");
        App.Advance(1);
        var button = mScreens.GetTopScreen()!.Node.Find("Next")!.Get<Button>()!;
        var sold = 0;
        button.Tapped += () =>
        {
            sold++;
            if (isReplaced) mScreens.QueuePush(new PopUp.Id("Quick"), shouldHideCurrentScreen: true);
            else mScreens.CloseScreen(till);
        };
        Assert.True(button.Click());
        // After 0.05 s the Till screen is still playing its closing animation. Its button can
        // still be reached, and neither a click nor the back key may sell a second time.
        App.Advance(0.05f);
        button.Click();
        QZ_AndroidBackKeyManager.BackKeyPressed();
        Assert.Equal(1, sold);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_screen_that_is_requested_while_it_closes_opens_again(bool isAnimatedByCaller)
    {
        var moving = Open("Moving");
        App.Advance(1);
        Leave();
        App.Advance(0.05f);
        // The screen is requested 0.05 s into closing, before the animation or the caller's 0.2 s
        // wait has ended, and that ending must not remove it. Leaving once more shows that the
        // reopened screen can still be closed normally.
        Open("Moving");
        App.Advance(1);
        Assert.NotNull(mScreens.GetScreen(moving));
        Leave();
        App.Advance(1);
        Assert.Null(mScreens.GetScreen(moving));

        void Leave()
        {
            if (isAnimatedByCaller) mScreens.CloseAfter(mScreens.GetScreen(moving)!, Tween.Wait(0.2f));
            else mScreens.CloseScreen(moving);
        }
    }

    [Fact]
    public void Code_that_awaits_a_screen_continues_after_it_has_closed_unless_the_caller_is_destroyed()
    {
        Open("Page");
        App.Advance(0.1f);
        var page = mScreens.GetTopScreen()!;
        var seen = Follow(page);
        Assert.False(seen.IsCompleted);
        mScreens.CloseScreen(new PopUp.Id("Slow"));
        App.Advance(0.5f);
        Assert.True(seen.IsCompletedSuccessfully);

        // The page that owns the wait closes before Slow does, so the task has to be cancelled
        // rather than continue for a destroyed screen.
        var late = Follow(page);
        mScreens.CloseScreenById("Page");
        mScreens.CloseScreenById("Slow");
        App.Advance(0.5f);
        Assert.True(late.IsCanceled);

        // Show is called from a posted action, so the wait begins inside the game's loop. The half
        // second lets Slow open, and the task is returned without waiting for it.
        Task Follow(PopUp owner)
        {
            Task? work = null;
            App.Post(() => work = mScreens.Show(new PopUp.Id("Slow")).For(owner));
            App.Advance(0.5f);
            return work!;
        }
    }

    [Fact]
    public void Unknown_and_broken_screens_do_not_block_the_next_one()
    {
        // Nowhere has no template file, and Broken throws in OnPush. Neither may hold up the
        // queue, so Quick must reach the top and the manager must become idle.
        Open("Nowhere");
        Open("Broken");
        Open("Quick");
        App.Advance(0.1f);
        Assert.Equal("Quick", Stack()[0]);
        Assert.False(mScreens.IsBusy);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_thousand_random_acts_leave_the_stack_in_order(int seed)
    {
        // The fixed seed repeats the same sequence of acts, so a failure can be reproduced.
        var random = new Random(seed);
        List<Task> shown = [];
        string[] names = ["Quick", "Slow", "Moving", "Kept", "Broken", "Nowhere"];
        for (var i = 0; i < 1000; i++)
        {
            var id = new PopUp.Id(names[random.Next(names.Length)]);
            switch (random.Next(10))
            {
                case < 3: mScreens.QueuePush(id, shouldHideCurrentScreen: random.Next(4) == 0); break;
                case 3: mScreens.QueuePop(); break;
                case 4: mScreens.QueuePop(id, callback: null); break;
                case 5: mScreens.CloseScreen(id, playAnimation: random.Next(2) == 0); break;
                case 6: mScreens.CloseScreenById(id.name); break;
                case 7: mScreens.QueuePopTo(id, include: random.Next(2) == 0); break;
                case 8: shown.Add(mScreens.Show(id)); break;
                // This act moves the clock by 0 to 9 thirtieths of a second, so many acts meet
                // screens that are still opening or closing.
                default: App.Advance(random.Next(10) / 30f); break;
            }
        }
        App.Advance(10);
        Assert.False(mScreens.IsBusy);
        // Equality with the distinct names proves that no screen is in the stack twice.
        Assert.Equal(Stack().Distinct(), Stack());
        // The active nodes under the root canvas must match the stack exactly. Both lists are
        // sorted because their orders may differ, and inactive nodes are left out.
        Assert.Equal(Stack().Order(), mScreens.RootCanvas.Node.Children.Where(node => node.Active).Select(node => node.Name).Order());

        // The shared background closes by itself.
        foreach (var name in Stack().Where(name => name != "ScreenBgWidget")) mScreens.CloseScreen(new PopUp.Id(name));
        App.Advance(10);
        Assert.Empty(Stack());
        // Waiting tasks must finish without an error even for Broken and Nowhere, or their callers
        // would hang.
        Assert.All(shown, task => Assert.True(task.IsCompletedSuccessfully));
        Open("Quick");
        Assert.Equal(["Quick"], Stack());
    }

    /// <summary>
    /// Only queues the push and leaves the clock alone, so the caller decides how far the opening
    /// gets.
    /// </summary>
    PopUp.Id Open(string name)
    {
        var id = new PopUp.Id(name);
        mScreens.QueuePush(id);
        return id;
    }

    /// <summary>
    /// The callbacks for both answers are what makes this a question; the tests answer no through
    /// onNo.
    /// </summary>
    void Ask(string question, Action onNo) => mScreens.QueuePush(ScreenId.DefaultAlertDialogId, new()
    {
        ["data"] = new DefaultAlertInfo { message = question, onClickOfPosBtn = () => { }, onClickOfNegBtn = onNo },
    });

    /// <summary>Names of the open screens, the topmost one first.</summary>
    string[] Stack() => [.. Enumerable.Range(0, 20).Select(mScreens.GetScreen).OfType<PopUp>().Select(screen => screen.id.name)];

    void Write(string name, string text)
    {
        var file = Path.Combine(mContent.FullName, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
