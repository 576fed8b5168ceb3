using System.Collections;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>A badge with the number of heroes that can be upgraded.</summary>
public sealed class NotificationInfoScript : Component
{
    const float kPopFrom = 0.2f, kPopTime = 0.3f;
    const int kMatchesBetweenBanners = 3;

    [Field] NotificationType m_type;
    [Field] Node m_notification = null!;
    [Field] Label m_count = null!;

    protected override void OnEnabled()
    {
        GameActionManager.Notification.NotificationUpdate += CheckForNotification;
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        CheckForNotification(m_type);
    }

    protected override void OnDisabled()
    {
        GameActionManager.Notification.NotificationUpdate -= CheckForNotification;
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
    }

    /// <summary>Updates the badge if it is of that type. Only badges for heroes are supported.</summary>
    public void CheckForNotification(NotificationType type)
    {
        if (type == m_type && type == NotificationType.Hero) CheckHero();
    }

    /// <summary>Shows how many heroes can be upgraded now. From time to time, a banner also announces one of them.</summary>
    public void CheckHero()
    {
        var game = GameManager.GetInstance();
        var heroes = UpgradeNotice.ReadyHeroes();
        Show(heroes.Count);
        // A notification about missions has priority over the banner.
        if (heroes.Count == 0 || GameActionManager.PumblePassUIAction.HasMissionClaim?.Invoke() == true) return;
        int matchesSinceBanner = game.ProfileManager.HeroUpgradeCount;
        if (matchesSinceBanner > 0 && matchesSinceBanner % kMatchesBetweenBanners == 0) Run(ShowUpgradeNotification());
    }

    /// <summary>Shows the banner after the automatic popups of the home screen. If there were any, the banner waits for a later return there.</summary>
    static IEnumerator ShowUpgradeNotification()
    {
        yield return Wait.Until(CanShowBanner);
        var profile = GameManager.GetInstance().ProfileManager;
        // Each update of the badge starts this routine, so the banner may have been shown already.
        bool wasShown = profile.HeroUpgradeCount == 0;
        if (HomeGreetings.HasShownEnough || wasShown) yield break;
        if (UpgradeNotice.ReadyHeroes() is not { Count: > 0 } heroes) yield break;
        profile.HeroUpgradeCount = 0;
        QZPopUpManager.Instance?.ShowUpgradeNotification(UpgradeNotice.Pick(heroes));
    }

    /// <summary>Whether the player is at the home screen, with no automatic popup, tutorial or other banner in the way.</summary>
    static bool CanShowBanner()
    {
        if (UIManager.Instance.GetTopScreen() is not HomeScreen { IsGreeting: false }) return false;
        if (UpgradeNotificationPopup.IsGuided) return false;
        // Despite its name, IsInGameNotificationActive is true while no other banner is shown.
        return QZPopUpManager.Instance?.IsInGameNotificationActive() == true;
    }

    // Waits until the GameManager has taken over the heroes from the same record.
    void OnPlayerGameFetched(VLPlayerGame _) => Schedule(() => CheckForNotification(m_type), after: 0);

    void Show(int count)
    {
        m_count.Text = $"{count}";
        bool isShown = count > 0;
        if (isShown == m_notification.Active) return;
        m_notification.Active = isShown;
        m_notification.Scale = new(kPopFrom);
        m_notification.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
