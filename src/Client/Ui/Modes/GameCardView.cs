/*
 * Shows a large card with an icon or animation, a text and a button, or a lock with its reason.
 * InitializeCard resets the card and fills it from one set of arguments, and it stores the id, the
 * lock state and the callbacks that later taps use. The icon may first be a placeholder that a
 * download replaces. Presses only scale the content and hold back the other cards of the group,
 * while the tap itself calls the callback.
 */
using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>A large card in the menus: for a hidden-role mode, or for hosting, quick play or joining a room.</summary>
public sealed class GameCardView : BaseCellView
{
    const float kIconDelay = 0.1f, kNameSize = 58, kTipSize = 36;

    [Field] Button mCardBtn = null!;
    [Field] Node mContent = null!;
    [Field] Label mTip = null!;
    [Field] Node mStrip = null!;
    [Field] Node mButton = null!;
    [Field] Label mButtonText = null!;
    [Field] Animator mMovingIcon = null!;
    [Field] Image mIcon = null!;
    [Field] Node mLoading = null!;
    [Field] Node mNewTag = null!;
    [Field] Node mVoiceChat = null!;
    [Field] QZ_RoundBtn mHowToPlayBtn = null!;

    /// <summary>Darkens a locked card.</summary>
    [Field] Node mClosed = null!;

    /// <summary>Shown on cards of modes that are coming soon.</summary>
    [Field] Node mRoadWorks = null!;
    [Field] Node mLock = null!;
    [Field] Label mLockText = null!;
    [Field] Node mNewUnlock = null!;
    [Field] Label mNewUnlockText = null!;
    [Field] Animator? mAnimator;
    [Field] bool shouldShowLowResPlaceHolder = true;

    Action<int, bool>? OnCardClicked;
    Action<int>? OnInfoBtnClicked;
    QZ_ToggleButtonGroup? mButtonGroup;
    /// <summary>
    /// Locked cards still take taps. This flag chooses the sound and is passed on, so the receiver
    /// decides what a tap on a locked card does.
    /// </summary>
    bool mIsDisabled;
    int mCardId = -1;

    protected override void OnEnabled()
    {
        mCardBtn.Tapped += OnCardTapped;
        // A card that was disabled during a press would otherwise come back at its reduced size.
        mContent.Scale = Vector2.One;
        mAnimator?.Play("POPIN");
    }

    /// <summary>
    /// Clears the whole list of handlers, including those added by other code. OnEnabled adds only
    /// the card's own again.
    /// </summary>
    protected override void OnDisabled() => mCardBtn.Tapped = null;

    public void InitializeCard(GameCardInitArgs args)
    {
        var locked = args.lockStateInfo;
        mCardId = args.id;
        mIsDisabled = locked.LockedBy != ModeLockType.eNone;
        OnCardClicked = args.onBtnClick;
        OnInfoBtnClicked = args.onInfoBtnClicked;
        mButtonGroup = args.group;
        mButtonGroup?.AddButtonToGroup(mCardBtn);
        // Both are turned on only in SetLockedStateInfo, so they are cleared first. Otherwise a
        // card that was locked before would keep its lock after being filled for an open mode.
        mLock.Active = false;
        mRoadWorks.Active = false;
        mClosed.Active = mIsDisabled;
        mButton.Active = !mIsDisabled;
        mNewTag.Active = args.isNew && !mIsDisabled;
        mVoiceChat.Active = args.supportVoiceChat;
        ShowIcon(args);
        // The rules button needs a callback and an open card. It is set up below only when it is
        // shown.
        mHowToPlayBtn.Node.Active = OnInfoBtnClicked != null && !mIsDisabled;
        if (mHowToPlayBtn.Node.Active)
        {
            mHowToPlayBtn.InitializeButton(text: "i", "how_to_play", "how_to_play_press", OnHowToPlayBtnClicked,
                shouldLoopActiveState: true, kIconDelay, shouldWaitForPressStateAnimComp: true);
        }
        // Cards of modes show the name of the mode in place of a tip, in a larger font.
        bool isMode = args.icon != null;
        mTip.Style = isMode ? "heading" : "body";
        mTip.Size = isMode ? kNameSize : kTipSize;
        // A locked card shows its tip as it is, even if empty. An open card without a tip shows
        // the button text in its place.
        if (mIsDisabled) SetLockedStateInfo(locked.UnlockIqPoints, locked.LockedBy, args.tip);
        else SetGameTipText(string.IsNullOrEmpty(args.tip) ? args.btnText : args.tip, showBlackStrip: true);
        SetBtnText(args.btnText);
        ShowOrHideNewUnlockView(args.isNewUnlock, args.unlockedTxt);
    }

    public void SetGameTipText(string? text, bool showBlackStrip)
    {
        mTip.Text = text ?? "";
        mStrip.Active = showBlackStrip;
    }

    /// <summary>Shows why the card is locked, in place of its button. The name stays visible.</summary>
    public void SetLockedStateInfo(int unlockPoints, ModeLockType lockedBy, string? tip)
    {
        SetGameTipText(tip, showBlackStrip: false);
        // Meant for locked cards only: each type without its own text, even eNone, ends as coming
        // soon. For 500 points, the first case puts 500 before the two texts.
        mLockText.Text = lockedBy switch
        {
            ModeLockType.eIQBasedLock => $"{unlockPoints} {XP} {TO_UNLOCK}",
            ModeLockType.eAvaiableInPublicOnly => AVAILABLE_IN_PUBLIC,
            ModeLockType.eAvaiableInPrivateOnly => AVAIABLE_IN_PRIVATE,
            _ => COMING_SOON,
        };
        mLock.Active = true;
        mRoadWorks.Active = lockedBy == ModeLockType.eComingSoon;
    }

    public void SetBtnText(string? text)
    {
        // An empty text keeps the one that the button already has.
        if (!string.IsNullOrEmpty(text)) mButtonText.Text = text;
    }

    public void ShowOrHideNewUnlockView(bool show, string? text)
    {
        mNewUnlockText.Text = text ?? "";
        mNewUnlock.Active = show;
    }

    public void SetGameModeIcon(Sprite? sprite)
    {
        mIcon.Node.Active = sprite != null;
        mIcon.Sprite = sprite;
    }

    /// <summary>
    /// Shows the sprite until the image at the URL has arrived. Without a URL the sprite is final
    /// and there is no loading sign.
    /// </summary>
    public void DownLoadGameIconImage(Sprite? sprite, string? url)
    {
        bool isDownloading = !string.IsNullOrEmpty(url);
        mLoading.Active = isDownloading;
        // During a download the sprite is a placeholder, which can be turned off. The image is
        // then hidden until the download reports back.
        bool showsSprite = !isDownloading || shouldShowLowResPlaceHolder;
        SetGameModeIcon(showsSprite ? sprite : null);
        // Called even without a URL, since this keeps an earlier download that is still running from replacing the icon.
        IconManager.Instance.DownloadAndSetIconSprite(url, mIcon, _ =>
        {
            // The download can outlast the card, and a destroyed card must not be touched.
            if (!this.IsAlive()) return;
            mLoading.Active = false;
            // If the image has no sprite by now, the given one is used, even where it was held
            // back as a placeholder.
            SetGameModeIcon(mIcon.Sprite ?? sprite);
        });
    }

    public void OnCardTapped()
    {
        string clip = mIsDisabled ? AudioClipHandler.ClickNegative : AudioClipHandler.ClickPositive;
        QZ_SoundManager.Instance.PlayAudioClip(clip);
        OnCardClicked?.Invoke(mCardId, mIsDisabled);
    }

    public void OnHowToPlayBtnClicked() => OnInfoBtnClicked?.Invoke(mCardId);
    /// <summary>
    /// Has to be followed by OnButtonReleased, which restores the full size and lets the other
    /// cards of the group react again.
    /// </summary>
    public void OnButtonPressed() => CardPress.Down(mCardBtn, mContent, mButtonGroup);
    public void OnButtonReleased() => CardPress.Up(mContent, mButtonGroup);

    void ShowIcon(GameCardInitArgs args)
    {
        bool isAnimated = args.icon == null;
        mMovingIcon.Node.Active = isAnimated;
        // An animated card passes neither sprite nor URL, which hides the image and the loading
        // sign. Its URL is ignored even if one is given.
        DownLoadGameIconImage(args.icon, isAnimated ? null : args.iconUrl);
        if (isAnimated && args.animName != null) mMovingIcon.Play(args.animName);
    }
}
