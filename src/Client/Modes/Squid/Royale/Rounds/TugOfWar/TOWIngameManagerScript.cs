using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The player's part in the tug of war: shows the buttons, reports the taps per second to the room, and stops during a freeze.</summary>
public sealed class TOWIngameManagerScript : Component
{
    const float kMessageTime = 4.7f, kPenaltyEndTime = 0.2f, kFlashAlpha = 0.3f, kButtonSpacing = 200, kAutopilotTapTime = 0.45f;
    const int kColumns = 2;

    /// <summary>The keys of the buttons: six for the left hand, then six for the right one.</summary>
    static readonly string[] sKeys = ["Q", "W", "A", "S", "Z", "X", "O", "P", "K", "L", "N", "M"];

    /// <summary>Number of buttons, how many of them may be wrong, and the range of seconds for which a wrong button stays.</summary>
    sealed record Stage(int BUTTON_ACTIVE, int MAX_WRONG_BUTTON, float fWrongButtonHideMinRange, float fWrongButtonHideMaxRange);

    /// <summary>The difficulties: before the first freeze, then after each freeze.</summary>
    static readonly Stage[] sStages = [new(4, 1, 2.5f, 4), new(6, 2, 2.5f, 3.5f), new(8, 3, 2, 3), new(9, 3, 1.5f, 2.5f), new(10, 3, 1, 2)];

    [Field] Template mButtonTemplate = null!;
    [Field] Node gridLayout_left = null!, gridLayout_right = null!;
    [Field] TOWArrowScript mArrow = null!;
    [Field] TOWFreezTimerScript mFreezTimer = null!;
    [Field] Image imgFlashLightScreen = null!;
    [Field] Sound mRopeHoldClip = null!;

    /// <summary>Times of the last taps on correct buttons.</summary>
    readonly List<double> listTimeNote = [];
    readonly List<TOWButtonScript> listButtons = [];
    int mFreezes;
    float mSecondsToReport;
    double mNextTap;
    bool mIsHidden;
    /// <summary>True while the player has to wait after a wrong tap.</summary>
    bool mIsPenalised;

    static GameManager Game => GameManager.GetInstance();
    static RoundRules.RopeRules Rules => MatchRules.Of<RoundRules>().Rope;

    /// <summary>True while the player gets no buttons, because of a freeze or a wrong tap.</summary>
    public bool IsPauseButtonGaneration => IsFrozen || mIsPenalised;
    public bool IsFrozen { get; private set; }

    int iCurrCorrectCount => CountOf(TOWButtonScript.AnsStat.CORRECT);
    int iCurrWrongCount => CountOf(TOWButtonScript.AnsStat.WRONG);

    protected override void OnCreated() => imgFlashLightScreen.Alpha = 0;

    /// <summary>Begins the freezes, shows new buttons and reports the taps. Called every frame while the round runs.</summary>
    /// <param name="lead">Position of the rope; positive if the player's team is ahead.</param>
    public void Play(Game room, bool plays, float lead)
    {
        float left = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0;
        float start = room.TimeLeftStartForTimerType(TimerType.STATUS_CHANGE_IN) ?? 1;
        int percent = (int)(100 * left / start);
        bool isFreezeDue = mFreezes < Rules.FreezeAt.Length && percent <= Rules.FreezeAt[mFreezes];
        if (isFreezeDue)
        {
            float freezeLengthInPercent = 100 * Rules.Freeze / start;
            float endPercent = Rules.FreezeAt[mFreezes] - freezeLengthInPercent;
            mFreezes++;
            // Players who come late have missed the freezes that are over.
            if (percent > endPercent) FreezScreen(mFreezes, plays, lead);
        }
        if (!plays || mIsHidden) return;
        if (listButtons.Count == 0) MakeButtons();
        if (!IsPauseButtonGaneration) Generate(StageAt(percent));
        mSecondsToReport -= Clock.Delta;
        if (mSecondsToReport <= 0) CalculatePerSecond();
    }

    public void HideButtons()
    {
        mIsHidden = true;
        gridLayout_left.Active = gridLayout_right.Active = false;
        mFreezTimer.StopTimer();
    }

    /// <summary>Taps a correct button for the autopilot, no faster than a player could find it.</summary>
    public void TapCorrect()
    {
        if (Clock.Now < mNextTap || listButtons.Find(button => button.ansStat == TOWButtonScript.AnsStat.CORRECT) is not { } next) return;
        mNextTap = Clock.Now + kAutopilotTapTime;
        next.ButtonOnTap();
    }

    void MakeButtons()
    {
        int keysPerHand = sKeys.Length / 2;
        for (int i = 0; i < sKeys.Length; i++)
        {
            bool isLeftHand = i < keysPerHand;
            int place = i % keysPerHand;
            int column = place % kColumns;
            int row = place / kColumns;
            var made = mButtonTemplate.Make(isLeftHand ? gridLayout_left : gridLayout_right);
            made.Active = true;
            // The two columns and three rows are centred on the grid's node.
            made.Position = new((column - 0.5f) * kButtonSpacing, (1 - row) * kButtonSpacing);
            var button = made.Get<TOWButtonScript>()!;
            button.InitAction(GetButtonAction, sKeys[i]);
            listButtons.Add(button);
        }
        Util.Shuffle(listButtons);
    }

    /// <summary>Shows another button if the difficulty allows it: first a correct one, then the wrong ones, then more correct ones.</summary>
    void Generate(Stage stage)
    {
        if (iCurrCorrectCount + iCurrWrongCount >= stage.BUTTON_ACTIVE) return;
        if (listButtons.Find(button => button.ansStat == TOWButtonScript.AnsStat.NONE) is not { } next) return;
        // The button moves to the end of the list, so that the others have their turn first.
        listButtons.Remove(next);
        listButtons.Add(next);
        bool isWrong = iCurrCorrectCount > 0 && iCurrWrongCount < stage.MAX_WRONG_BUTTON;
        var answer = isWrong ? TOWButtonScript.AnsStat.WRONG : TOWButtonScript.AnsStat.CORRECT;
        float range = stage.fWrongButtonHideMaxRange - stage.fWrongButtonHideMinRange;
        next.SetAns(answer, hidesAfter: stage.fWrongButtonHideMinRange + App.Random.NextSingle() * range);
    }

    int CountOf(TOWButtonScript.AnsStat stat) => listButtons.Count(button => button.ansStat == stat);

    /// <summary>Called when a button is tapped, and with AUTO_CLOSE when a wrong one disappears by itself, which costs nothing.</summary>
    void GetButtonAction(TOWButtonScript button, TOWButtonScript.AnsStat stat)
    {
        if (stat == TOWButtonScript.AnsStat.CORRECT)
        {
            listTimeNote.Add(Clock.Now);
            if (listTimeNote.Count > Rules.MostTaps) listTimeNote.RemoveAt(0);
        }
        else if (stat == TOWButtonScript.AnsStat.WRONG) Run(Penalty(button));
        CalculatePerSecond();
    }

    /// <summary>Reports to the room how many correct buttons the player has tapped in the last second.</summary>
    void CalculatePerSecond()
    {
        mSecondsToReport = 1;
        Game.SFS.TapPerSecondData(listTimeNote.Count(stamp => Clock.Now - stamp <= 1));
    }

    IEnumerator Penalty(TOWButtonScript tapped)
    {
        mIsPenalised = true;
        RedFlash();
        foreach (var button in listButtons) button.ReSet();
        for (int left = 2; left >= 0; left--)
        {
            tapped.ShowPenalty($"{left}");
            yield return Wait.Seconds(left > 0 ? 1 : kPenaltyEndTime);
        }
        tapped.ReSet();
        mIsPenalised = false;
    }

    /// <summary>The difficulty at a percentage of the time left. It increases with each freeze.</summary>
    static Stage StageAt(int percent) => sStages[Math.Min(sStages.Length - 1, Rules.FreezeAt.Count(freeze => percent < freeze))];

    void RedFlash()
    {
        imgFlashLightScreen.Color = SquidColors.Late with { A = kFlashAlpha };
        imgFlashLightScreen.FadeTo(0, time: 1);
    }

    void FreezScreen(int number, bool plays, float lead)
    {
        IsFrozen = true;
        listTimeNote.Clear();
        foreach (var button in listButtons) button.ReSet();
        if (MessageTerm(number, plays, lead) is { } term)
            SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get(term), showDelay: 0, kMessageTime);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(mRopeHoldClip);
        mArrow.HideArrow();
        mFreezTimer.StartTimer(Rules.Freeze);
        Schedule(UnFreezScreen, Rules.Freeze);
    }

    /// <summary>Term of the message about a freeze; null for eliminated players.</summary>
    static string? MessageTerm(int number, bool plays, float lead)
    {
        if (!plays) return Game.GameData.GetMyPlayer() is { IsSpectator: true } ? "HOLDING" : null;
        string standing = lead switch
        {
            > 0 => "WINNING",
            < 0 => "LOSING",
            _ => "TIE",
        };
        // The terms of the four freezes are numbered 20, 40, 60 and 80.
        return $"TUG_OF_WAR_{standing}_{number * 20}MSG";
    }

    void UnFreezScreen()
    {
        IsFrozen = false;
        mArrow.ShowArrow();
    }
}
