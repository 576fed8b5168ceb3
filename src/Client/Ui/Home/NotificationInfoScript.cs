using System.Collections;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>The badge that pops up on a button when behind it something can be done.</summary>
public sealed class NotificationInfoScript : Component
{
    const float kPopTime = 0.3f;
    const int kMatchesBetweenNotices = 3;

    [Field] NotificationType m_type;
    [Field] Node m_notification = null!;
    [Field] Label m_count = null!;

    protected override void OnFirstFrame() => CheckForNotification(m_type);

    protected override void OnEnabled()
    {
        GameActionManager.Notification.NotificationUpdate += CheckForNotification;
        GameActionManager.SDKActions.OnPlayerGameFetched += OnRecordChanged;
        CheckForNotification(m_type);
    }

    protected override void OnDisabled()
    {
        GameActionManager.Notification.NotificationUpdate -= CheckForNotification;
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnRecordChanged;
    }

    /// <summary>Only the badge of that kind listens.</summary>
    public void CheckForNotification(NotificationType type)
    {
        if (type == m_type && type == NotificationType.Hero) CheckHero();
    }

    /// <summary>How many heroes can rise now, and be paid for.</summary>
    public void CheckHero()
    {
        var game = GameManager.GetInstance();
        var heroes = UpgradeNotice.ReadyHeroes();
        Show(heroes.Count);
        if (heroes.Count == 0 || GameActionManager.PumblePassUIAction.HasMissionClaim?.Invoke() == true) return;
        if (game.ProfileManager.HeroUpgradeCount is > 0 and var matches && matches % kMatchesBetweenNotices == 0) Run(ShowUpgradeNotification());
    }

    /// <summary>All else that home has to tell goes first, guided tours too.</summary>
    static IEnumerator ShowUpgradeNotification()
    {
        yield return Wait.Until(() => UIManager.Instance.GetTopScreen() is HomeScreen { IsGreeting: false } && !UpgradeNotificationPopup.IsGuided
            && QZPopUpManager.Instance?.IsInGameNotificationActive() == true);
        var profile = GameManager.GetInstance().ProfileManager;
        if (HomeGreetings.HasToldEnough || profile.HeroUpgradeCount == 0 || UpgradeNotice.ReadyHeroes() is not { Count: > 0 } heroes) yield break;
        profile.HeroUpgradeCount = 0;
        QZPopUpManager.Instance?.ShowUpgradeNotification(UpgradeNotice.Pick(heroes));
    }

    void OnRecordChanged(VLPlayerGame record) => Schedule(() => CheckForNotification(m_type), 0);

    void Show(int count)
    {
        m_count.Text = $"{count}";
        if ((count > 0) == m_notification.Active) return;
        m_notification.Active = count > 0;
        m_notification.Scale = new(0.2f);
        m_notification.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
