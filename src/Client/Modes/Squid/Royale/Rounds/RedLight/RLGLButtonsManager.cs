namespace Client;

/// <summary>The button that I hammer to run, with a hint for those who see it for the first time.</summary>
public sealed class RLGLButtonsManager : Component
{
    const float kPulse = 0.5f;

    /// <summary>Whoever has tapped twice needs no hand any more.</summary>
    const int kKnows = 9;

    [Field] Button tapToActionBtn = null!;
    [Field] Throb m_handPointer = null!;
    [Field] Graphic mOutLineYellow = null!;
    [Field] Label m_instructionText = null!, mWord = null!;
    [Field] Node mKey = null!;

    /// <summary>All of the hint but the hand.</summary>
    [Field] Node mFTUE = null!;

    int iButtonTapCout = 10;
    Tween? mPulse;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFirstFrame()
    {
        tapToActionBtn.Tapped += TapToActionBtnOnTap;
        m_instructionText.Text = QZ_UI_Screen_Strings.TAP_FAST_TO_MOVE;
        bool plays = Game.GameData.GetMyPlayer() is { IsSpectator: false, IsAlive: true, IsEliminatedFromLastGame: false };
        tapToActionBtn.Node.Active = plays;
        if (plays && Game.ProfileManager.RedGreenLightFTUECout >= 0) Game.ProfileManager.RedGreenLightFTUECout--;
        StopFTUE();
    }

    void TapToActionBtnOnTap()
    {
        if (Game.GameData.Game is not { GameStatus: Protocol.Rooms.GameStatus.IN_PROGRESS } || SRDollManager.Instance is not { } doll) return;
        Tween.StopAll(tapToActionBtn.Node);
        tapToActionBtn.Node.Scale = new(1.1f);
        tapToActionBtn.Node.ScaleTo(1, 1, 0.1f);
        doll.MoveForward();
        iButtonTapCout--;
        if (iButtonTapCout < kKnows) m_handPointer.Node.Active = false;
        if (iButtonTapCout <= 0) StopFTUE();
    }

    public void HideTapToMoveButton(bool isRoundOver = true)
    {
        tapToActionBtn.Interactable = !isRoundOver;
        if (!isRoundOver) return;
        tapToActionBtn.Node.Active = false;
        StopFTUE();
    }

    public void ShowTapToMoveButton()
    {
        tapToActionBtn.Interactable = true;
        tapToActionBtn.Node.Active = true;
    }

    /// <summary>While it looks nobody must be asked to run.</summary>
    public void Warn(bool isWatched)
    {
        tapToActionBtn.Style = isWatched ? "danger" : "play";
        mWord.Term = isWatched ? "FREEZE" : "TAP_FAST";
        mKey.Active = !isWatched;
    }

    public void StartFTUE()
    {
        if (Game.ProfileManager.RedGreenLightFTUECout < 0 || iButtonTapCout <= 0 || !tapToActionBtn.Node.IsActive) return;
        mPulse?.Stop();
        mFTUE.Active = true;
        mOutLineYellow.Alpha = 0;
        mPulse = mOutLineYellow.FadeTo(1, kPulse).Loop(-1, LoopKind.Back);
        m_handPointer.Node.Active = iButtonTapCout >= kKnows;
    }

    public void StopFTUE()
    {
        mPulse?.Stop();
        mFTUE.Active = false;
        m_handPointer.Node.Active = false;
    }
}
