namespace Client;

/// <summary>A banner that slides in at the top with one piece of news, and leaves by itself or when it is tapped.</summary>
public sealed class InAppNotificationPopUp : Component
{
    const float mInitailPos = 0, mFinalPosition = 500, mClosePopUpDuration = 8, kSlideTime = 0.4f;
    const int kLongestMessage = 120;

    [Field] Label m_notificationMsg = null!;
    [Field] Button m_notificationBtn = null!;
    [Field] Image m_playerAvatar = null!;

    protected override void OnCreated() => m_notificationBtn.Tapped += CloseNotification;

    public void ShowNotification(InAppNotificationDetail details)
    {
        Node.Active = true;
        var message = Util.Cut(details.Message, kLongestMessage);
        m_notificationMsg.Text = Label.Escape((Texts.Find(message) ?? message).ToUpperInvariant());
        IconManager.Instance.SetHeroIcon(m_playerAvatar, details.Avatar?.GetPlayerHero()?.HeroAvatar?.Image ?? "", isProfile: true);
        m_notificationBtn.Rect.Position = m_notificationBtn.Rect.Position with { Y = mFinalPosition };
        SlideTo(mInitailPos).With(Ease.OutBack);
        Schedule(CloseNotification, mClosePopUpDuration);
    }

    public void CloseNotification()
    {
        if (Node.Active) SlideTo(mFinalPosition).With(Ease.InQuad).OnEnd(OnGone);
    }

    Tween SlideTo(float height)
    {
        Unschedule(CloseNotification);
        Tween.StopAll(m_notificationBtn.Node);
        return m_notificationBtn.Rect.SlideTo(null, height, kSlideTime);
    }

    void OnGone()
    {
        Node.Active = false;
        QZPopUpManager.Instance?.OnNotificationEnableDisable?.Invoke(true);
    }
}
