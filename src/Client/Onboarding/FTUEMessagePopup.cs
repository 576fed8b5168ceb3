/*
 * Pages through a list of texts taken from the data it is pushed with. OnPush reads the options,
 * then ShowNext displays the message at iIndex and advances it, so iIndex points at the next
 * message and equals the list's count once the last one is on screen. Taps and timers share the
 * same two handlers.
 */
namespace Client;

/// <summary>Shows several messages by Coach Don, either automatically or one at each tap.</summary>
/// <remarks>Unused: in the first matches players see <see cref="QZ.UI.IngameOnboardingMsgPopup"/>.</remarks>
public sealed class FTUEMessagePopup : PopUp
{
    const float kFadeTime = 0.5f, kPressScale = 0.85f, kPressTime = 1;

    [Field] Image imgAvatarImage = null!;
    [Field] Node mTransparentBg = null!;
    [Field] Label txtMsg = null!;
    [Field] FadeGroup msgCanvasGroup = null!;
    [Field] Button nextBtn = null!;
    [Field] Button CloseButton = null!;
    [Field] Node mTapFtueHand = null!;

    float showDelay, hideDelay;
    List<string> listMsg = [];
    bool isAutoPlay, isAutoClose, showHand;
    int iIndex;

    public override void OnSetup()
    {
        nextBtn.Tapped += NextButtonOnTap;
        CloseButton.Tapped += ClosedButtonOnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        listMsg = data.Get<List<string>>("msgs") ?? [];
        showDelay = data.Get<float>("showDelay");
        hideDelay = data.Get<float>("hideDelay");
        isAutoPlay = data.Get<bool>("isAutoPlay");
        isAutoClose = data.Get<bool>("isAutoClose");
        data.TryGet("showHand", out showHand);
        mTransparentBg.Active = data.Get<bool>("showTrBg");
        // With auto-close the button is off, and the timer started with the last message closes
        // the popup instead.
        CloseButton.Enabled = !isAutoClose;
        iIndex = 0;
        ShowNext();
    }

    public override void OnPop() => PopFinished();

    public void NextButtonOnTap()
    {
        // After the last message this does nothing; only ClosedButtonOnTap closes the popup.
        if (iIndex < listMsg.Count) ShowNext();
    }

    /// <summary>Shows the next message, or closes the popup after the last one.</summary>
    public void ClosedButtonOnTap()
    {
        if (iIndex < listMsg.Count) ShowNext();
        else UIManager.Instance.CloseScreenById(id.name);
    }

    void ShowNext()
    {
        // A tap may come before the timer. Left running, the old timer would cut the new message
        // short.
        Unschedule(NextButtonOnTap);
        bool isFirstMessage = iIndex == 0;
        bool isHandShown = showHand && isFirstMessage;
        mTapFtueHand.Active = isHandShown;
        if (isHandShown) AnimateTapHand();
        // An empty list shows blank text and then counts as finished, since iIndex is 1 and the
        // count 0.
        txtMsg.Text = listMsg.ElementAtOrDefault(iIndex) ?? "";
        iIndex++;
        msgCanvasGroup.Alpha = 0;
        msgCanvasGroup.FadeTo(1, kFadeTime);
        imgAvatarImage.Node.Punch(new(0.05f, -0.05f), time: 0.35f, swings: 3);
        // With three messages, iIndex is 1 and 2 after the first two, so the next is scheduled; at
        // 3 only closing remains.
        if (iIndex < listMsg.Count)
        {
            if (isAutoPlay) Schedule(NextButtonOnTap, showDelay);
        }
        else if (isAutoClose) Schedule(ClosedButtonOnTap, hideDelay);
    }

    void AnimateTapHand()
    {
        // An earlier loop may have left the hand between full size and 0.85, so it is stopped and
        // the scale restored first.
        Tween.StopAll(mTapFtueHand);
        mTapFtueHand.Scale = Vector2.One;
        mTapFtueHand.ScaleTo(kPressScale, kPressScale, kPressTime).With(Ease.InOutQuart).Loop(times: -1, LoopKind.Back);
    }
}
