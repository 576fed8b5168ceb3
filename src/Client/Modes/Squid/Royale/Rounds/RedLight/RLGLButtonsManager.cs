namespace Client;

/// <summary>The button that the player has to tap fast to run, with a hint for new players.</summary>
public sealed class RLGLButtonsManager : Component
{
    const float kPulseTime = 0.5f;

    /// <summary>The hint shows a hand while at least this many taps are left, that is until the second tap.</summary>
    const int kHandFrom = 9;

    [Field] Button tapToActionBtn = null!;
    [Field] Throb m_handPointer = null!;
    [Field] Graphic mOutLineYellow = null!;
    [Field] Label m_instructionText = null!, mWord = null!;
    [Field] Node mKey = null!;

    /// <summary>The hint without the hand.</summary>
    [Field] Node mFTUE = null!;

    /// <summary>Number of taps that are left until the hint ends.</summary>
    int iButtonTapCout = 10;

    /// <summary>True if this round shows the hint, since it is one of the player's first.</summary>
    bool mShowsHint;
    Tween? mPulse;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFirstFrame()
    {
        tapToActionBtn.Tapped += TapToActionBtnOnTap;
        m_instructionText.Text = QZ_UI_Screen_Strings.TAP_FAST_TO_MOVE;
        bool plays = Game.GameData.GetMyPlayer() is { IsSpectator: false, IsAlive: true, IsEliminatedFromLastGame: false };
        tapToActionBtn.Node.Active = plays;
        if (plays) CountRoundWithHint();
        StopFTUE();
    }

    /// <summary>Decides whether this round shows the hint, which only the player's first rounds do. If so, counts the round.</summary>
    void CountRoundWithHint()
    {
        int roundsLeft = Game.ProfileManager.RedGreenLightFTUECout;
        mShowsHint = roundsLeft > 0;
        if (mShowsHint) Game.ProfileManager.RedGreenLightFTUECout = roundsLeft - 1;
    }

    void TapToActionBtnOnTap()
    {
        if (Game.GameData.Game is not { GameStatus: Protocol.Rooms.GameStatus.IN_PROGRESS } || SRDollManager.Instance is not { } doll) return;
        Tween.StopAll(tapToActionBtn.Node);
        tapToActionBtn.Node.Scale = new(1.1f);
        tapToActionBtn.Node.ScaleTo(1, 1, 0.1f);
        doll.MoveForward();
        iButtonTapCout--;
        if (iButtonTapCout < kHandFrom) m_handPointer.Node.Active = false;
        if (iButtonTapCout <= 0) StopFTUE();
    }

    public void EnableTapToMoveButton() => tapToActionBtn.Interactable = true;

    /// <summary>Hides the button and the hint.</summary>
    public void HideTapToMoveButton()
    {
        tapToActionBtn.Interactable = false;
        tapToActionBtn.Node.Active = false;
        StopFTUE();
    }

    public void ShowTapToMoveButton()
    {
        tapToActionBtn.Interactable = true;
        tapToActionBtn.Node.Active = true;
    }

    /// <summary>Makes the button warn the player not to move, or ask for fast taps again.</summary>
    public void Warn(bool isWatched)
    {
        tapToActionBtn.Style = isWatched ? "danger" : "play";
        mWord.Term = isWatched ? "FREEZE" : "TAP_FAST";
        mKey.Active = !isWatched;
    }

    public void StartFTUE()
    {
        bool hasFollowedHint = iButtonTapCout <= 0;
        if (!mShowsHint || hasFollowedHint || !tapToActionBtn.Node.IsActive) return;
        mPulse?.Stop();
        mFTUE.Active = true;
        mOutLineYellow.Alpha = 0;
        mPulse = mOutLineYellow.FadeTo(1, kPulseTime).Loop(times: -1, LoopKind.Back);
        m_handPointer.Node.Active = iButtonTapCout >= kHandFrom;
    }

    public void StopFTUE()
    {
        mPulse?.Stop();
        mFTUE.Active = false;
        m_handPointer.Node.Active = false;
    }
}
