using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Deals the buttons by which I pull, tells the room how fast I am, and lets go when everybody has to hold.</summary>
public sealed class TOWIngameManagerScript : Component
{
    const float kMessage = 4.7f, kLastLook = 0.2f, kFlash = 0.3f, kColumns = 2, kPitch = 200, kFindsNext = 0.45f;

    /// <summary>Six for the left hand, six for the right.</summary>
    static readonly string[] sKeys = ["Q", "W", "A", "S", "Z", "X", "O", "P", "K", "L", "N", "M"];

    /// <summary>The last one stands below the last freeze.</summary>
    static readonly Stage[] sStages = [new(4, 1, 2.5f, 4), new(6, 2, 2.5f, 3.5f), new(8, 3, 2, 3), new(9, 3, 1.5f, 2.5f), new(10, 3, 1, 2)];

    [Field] Template mButtonTemplate = null!;
    [Field] Node gridLayout_left = null!, gridLayout_right = null!;
    [Field] TOWArrowScript mArrow = null!;
    [Field] TOWFreezTimerScript mFreezTimer = null!;
    [Field] Image imgFlashLightScreen = null!;
    [Field] Sound mRopeHoldClip = null!;

    readonly List<double> listTimeNote = [];
    readonly List<TOWButtonScript> listButtons = [];
    int mFreezes;
    float mNextReport;
    double mNextTap;
    bool mIsHidden;

    static GameManager Game => GameManager.GetInstance();
    static RoundRules.RopeRules Rules => MatchRules.Of<RoundRules>().Rope;

    /// <summary>Nobody may pull, or I touched a wrong one.</summary>
    public bool IsPauseButtonGaneration { get; private set; }
    public bool IsFrozen { get; private set; }

    int iCurrCorrectCount => CountOf(TOWButtonScript.AnsStat.CORRECT);
    int iCurrWrongCount => CountOf(TOWButtonScript.AnsStat.WRONG);

    protected override void OnCreated() => imgFlashLightScreen.Alpha = 0;

    /// <summary>Every frame of the running round.</summary>
    /// <param name="lead">Above 0: my team is ahead.</param>
    public void Play(Game room, bool plays, float lead)
    {
        float left = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0, start = room.TimeLeftStartForTimerType(TimerType.STATUS_CHANGE_IN) ?? 1;
        int percent = (int)(100 * left / start);
        if (mFreezes < Rules.FreezeAt.Length && percent <= Rules.FreezeAt[mFreezes])
        {
            // Who comes late has missed those that are over.
            bool isNow = percent > Rules.FreezeAt[mFreezes] - 100 * Rules.Freeze / start;
            mFreezes++;
            if (isNow) FreezScreen(mFreezes, plays, lead);
        }
        if (!plays || mIsHidden) return;
        if (listButtons.Count == 0) MakeButtons();
        if (!IsPauseButtonGaneration) Generate(StageAt(percent));
        if ((mNextReport -= Clock.Delta) <= 0) CalculatePerSecond();
    }

    public void HideButtons()
    {
        mIsHidden = true;
        gridLayout_left.Active = gridLayout_right.Active = false;
        mFreezTimer.StopTimer();
    }

    /// <summary>Presses a right one, if there is any, and finds the next one no faster than people do.</summary>
    public void TapCorrect()
    {
        if (Clock.Now < mNextTap || listButtons.Find(button => button.ansStat == TOWButtonScript.AnsStat.CORRECT) is not { } next) return;
        mNextTap = Clock.Now + kFindsNext;
        next.ButtonOnTap();
    }

    void MakeButtons()
    {
        for (int i = 0; i < sKeys.Length; i++)
        {
            int place = i % (sKeys.Length / 2);
            var made = mButtonTemplate.Make(i == place ? gridLayout_left : gridLayout_right);
            made.Active = true;
            made.Position = new((place % kColumns - 0.5f) * kPitch, (1 - place / (int)kColumns) * kPitch);
            var button = made.Get<TOWButtonScript>()!;
            button.InitAction(GetButtonAction, sKeys[i]);
            listButtons.Add(button);
        }
        Util.Shuffle(listButtons);
    }

    /// <summary>One at a time: first a right one, then the wrong ones, then right ones again. Those hidden longest come first.</summary>
    void Generate(Stage stage)
    {
        if (iCurrCorrectCount + iCurrWrongCount >= stage.BUTTON_ACTIVE) return;
        if (listButtons.Find(button => button.ansStat == TOWButtonScript.AnsStat.NONE) is not { } next) return;
        listButtons.Remove(next);
        listButtons.Add(next);
        bool isWrong = iCurrCorrectCount > 0 && iCurrWrongCount < stage.MAX_WRONG_BUTTON;
        next.SetAns(isWrong ? TOWButtonScript.AnsStat.WRONG : TOWButtonScript.AnsStat.CORRECT,
            stage.fWrongButtonHideMinRange + App.Random.NextSingle() * (stage.fWrongButtonHideMaxRange - stage.fWrongButtonHideMinRange));
    }

    int CountOf(TOWButtonScript.AnsStat stat) => listButtons.Count(button => button.ansStat == stat);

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

    void CalculatePerSecond()
    {
        mNextReport = 1;
        Game.SFS.TapPerSecondData(listTimeNote.Count(stamp => Clock.Now - stamp <= 1));
    }

    IEnumerator Penalty(TOWButtonScript tapped)
    {
        IsPauseButtonGaneration = true;
        RedFlash();
        foreach (var button in listButtons) button.ReSet();
        for (int left = 2; left >= 0; left--)
        {
            tapped.ShowPenalty($"{left}");
            yield return Wait.Seconds(left > 0 ? 1 : kLastLook);
        }
        tapped.ReSet();
        IsPauseButtonGaneration = IsFrozen;
    }

    /// <summary>Each time that all have held still it gets harder.</summary>
    static Stage StageAt(int percent) => sStages[Math.Min(sStages.Length - 1, Rules.FreezeAt.Count(freeze => percent < freeze))];

    /// <summary>How many buttons, how many of them wrong, and how long those stay.</summary>
    sealed record Stage(int BUTTON_ACTIVE, int MAX_WRONG_BUTTON, float fWrongButtonHideMinRange, float fWrongButtonHideMaxRange);

    void RedFlash()
    {
        imgFlashLightScreen.Color = SquidColors.Late with { A = kFlash };
        imgFlashLightScreen.FadeTo(0, 1);
    }

    void FreezScreen(int number, bool plays, float lead)
    {
        IsFrozen = IsPauseButtonGaneration = true;
        listTimeNote.Clear();
        foreach (var button in listButtons) button.ReSet();
        string how = lead > 0 ? "WINNING" : lead < 0 ? "LOSING" : "TIE";
        string? words = plays ? $"TUG_OF_WAR_{how}_{number * 20}MSG" : Game.GameData.GetMyPlayer() is { IsSpectator: true } ? "HOLDING" : null;
        if (words != null) SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get(words), 0, kMessage);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(mRopeHoldClip);
        mArrow.HideArrow();
        mFreezTimer.StartTimer(Rules.Freeze);
        Schedule(UnFreezScreen, Rules.Freeze);
    }

    void UnFreezScreen()
    {
        IsFrozen = IsPauseButtonGaneration = false;
        mArrow.ShowArrow();
    }
}
