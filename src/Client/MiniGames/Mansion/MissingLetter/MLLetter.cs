namespace QZ_MiniTasks.MissingLetter;

/// <summary>A tile of the mini-game with the missing letters: a letter in the row, a gap in the row, or a loose letter.</summary>
public sealed class MLLetter : DraggableItem
{
    const float kGapAlpha = 0.6f, kPulseTime = 1;
    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    [Field] int mLetterId;
    [Field] Node? mScrableMode, mNormalMode;
    [Field] Image? mFadedMode;
    [Field] Image mHighlightBg = null!;
    [Field] float kWaitTimeForPlayerInput = 5;

    MLGamePlayController mGame = null!;
    MLLetterMode mLetterMode;

    /// <summary>True for a loose letter that belongs in a gap.</summary>
    bool mIsRequiredLetter;

    /// <summary>True if the player has dropped the letter on a gap or on another loose letter.</summary>
    bool mWasLetterPlacedInSlot;

    public int LetterId => mLetterId;
    public bool IsFittedInPlaced { get; private set; }

    protected override bool CanDrag => mLetterMode == MLLetterMode.eScrableMode && !IsFittedInPlaced;

    public void InitializeLetter(MLGamePlayController game, MLLetterMode letterMode, bool isRequiredLetter)
    {
        mGame = game;
        mLetterMode = letterMode;
        mIsRequiredLetter = isRequiredLetter;
        IsFittedInPlaced = false;
        SetLetterUI();
        if (isRequiredLetter) this.After(kWaitTimeForPlayerInput, FirstTimeHintAnim);
    }

    void SetLetterUI()
    {
        mScrableMode?.Active = mLetterMode == MLLetterMode.eScrableMode;
        mNormalMode?.Active = mLetterMode == MLLetterMode.eNormalMode;
        mFadedMode?.Node.Active = mLetterMode == MLLetterMode.eMissingMode;
        mFadedMode?.Alpha = kGapAlpha;
        IsTouchable = mLetterMode != MLLetterMode.eNormalMode;
    }

    void FirstTimeHintAnim() => StopOrRestartHintAnim(shouldRestart: mGame.NumberOfLettersCorrectlyPlaced == 0, isSingleHighlight: false);

    /// <summary>Stops the pulsing of this letter. If the letter is still missing in the row, the parameters decide whether it pulses again.</summary>
    /// <inheritdoc cref="MLGamePlayController.StopOrRestartHintAnim"/>
    public void StopOrRestartHintAnim(bool shouldRestart, bool isSingleHighlight)
    {
        Tween.StopAll(mHighlightBg.Node);
        mHighlightBg.Color = Color.White;
        if (!mIsRequiredLetter || IsFittedInPlaced) return;
        if (shouldRestart) mHighlightBg.TintTo(sGrey, kPulseTime).Loop(times: -1, LoopKind.Back);
        else if (isSingleHighlight) mGame.ShowTaskHintAnim([mHighlightBg], shouldLoop: false);
    }

    protected override void PickedUp()
    {
        mWasLetterPlacedInSlot = false;
        Host.PlayAudioClipFor(QZCommonSounds.eItemPickUpClip);
        StopOrRestartHintAnim(shouldRestart: false, isSingleHighlight: false);
        // Each loose letter has a holder of its own, which must be in front so that the letter is drawn above the others.
        Node.Parent!.Index = int.MaxValue;
    }

    protected override void OnDrop(Pointer p)
    {
        if (p.Dragged?.Get<MLLetter>() is not { isDragged: true } tile) return;
        tile.mWasLetterPlacedInSlot = true;
        if (mLetterMode != MLLetterMode.eMissingMode) return;
        if (tile.mLetterId != mLetterId)
        {
            Host.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
            if (mGame.NumberOfLettersCorrectlyPlaced > 0) mGame.ShowHintOnce();
            else mGame.RestartHint();
            return;
        }
        Host.PlayAudioClipFor(QZCommonSounds.eItemPlaceClip);
        tile.IsFittedInPlaced = true;
        tile.Node.SetParent(Node);
        tile.Node.Position = default;
        IsTouchable = false;
        mGame.CheckForTaskCompletion();
    }

    protected override void Released(Pointer p)
    {
        // If this letter was dropped on a gap or on another letter, OnDrop of the gap or the other letter has already run and changed this letter's state.
        if (IsFittedInPlaced) return;
        var back = GoBack();
        if (mWasLetterPlacedInSlot) back.OnEnd(() => mGame.ShowInputFeedback(isPositive: false, Node));
        else if (mGame.NumberOfLettersCorrectlyPlaced == 0) mGame.RestartHint();
    }
}
