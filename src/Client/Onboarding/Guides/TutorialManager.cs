using System.Collections;
using Client;

namespace VelMora;

/// <summary>Plays the guided tours: chooses one for the current screen, and leads from step to step.</summary>
public sealed class TutorialManager : MonoBehaviourSingletonPersistentOnAwake<TutorialManager>, ITutorialController
{
    internal const string kSettings = "set-001";
    const string kHome = "home";
    const float kOpenTime = 1;

    [Field] TutorialPanel panel = null!;

    readonly PlayerOwned<Tutorial?> mCurrent = new();
    readonly List<TutorialItem> tutorialItems = [];
    TutorialSettingsInfo tutorialSettings = new("", []);
    string currentScreenId = "";

    Tutorial? currentTutorial { get => mCurrent.Value; set => mCurrent.Value = value; }

    public ITutorialView tutorialView => panel;
    public Tutorial? GetCurrentTutorial() => currentTutorial;
    public bool AreTutorialsCompleted => tutorialSettings.tutorials.All(tour => tour.isCompleted);

    /// <summary>True once all core tours are completed. No outfits are offered for rent before.</summary>
    public bool AreCoreTutorialsCompleted => tutorialSettings.tutorials.All(tour => !tour.isCore || tour.isCompleted);

    public bool IsTutorialInProgress() => currentTutorial is { CurrentStep.isStarted: true };

    /// <summary>True during a step of a core tour, which push messages must not interrupt.</summary>
    public bool IsCoreTutorialInProgress() => currentTutorial is { isCore: true, CurrentStep.isStarted: true };

    public bool IsHomeTutorialShowing() => IsTutorialInProgress() && currentTutorial!.CurrentStep.screen == kHome;

    /// <summary>Makes the next tour on the home screen the current one, and returns an action that starts it; null if there is none.</summary>
    public static Action? NextTourAtHome()
    {
        if (Instance is not { } tours) return null;
        tours.SetCurrentTutorial(kHome);
        if (!tours.HasTutorialToShow(kHome)) return null;
        return () => tours.OnScreenShown(kHome);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Instance == this) Run(LoadSettings(kSettings));
    }

    protected override void OnFirstFrame()
    {
        GameActionManager.UIActions.OnReadyToShowTutorial += OnReadyToShowTutorial;
        GameActionManager.UIActions.OnBackKeyNavigation += OnBackKeyNavigation;
        GameActionManager.PlayerGameActions.OnGameStartInit += OnGameStartInit;
        GameActionManager.SDKActions.OnJoinedRoomViaDeeplink += OnJoinedRoomViaDeeplink;
        GameActionManager.SDKActions.OnRequestUpdated += OnRequestUpdated;
    }

    protected override void OnDestroyed()
    {
        GameActionManager.UIActions.OnReadyToShowTutorial -= OnReadyToShowTutorial;
        GameActionManager.UIActions.OnBackKeyNavigation -= OnBackKeyNavigation;
        GameActionManager.PlayerGameActions.OnGameStartInit -= OnGameStartInit;
        GameActionManager.SDKActions.OnJoinedRoomViaDeeplink -= OnJoinedRoomViaDeeplink;
        GameActionManager.SDKActions.OnRequestUpdated -= OnRequestUpdated;
    }

    /// <summary>Skips the current step if that is allowed: a player who quits now has seen it.</summary>
    protected override void OnQuit() => currentTutorial?.CheckAndCompleteStep();

    /// <summary>Hides the current step while another screen covers its controls.</summary>
    protected override void OnLateFrame()
    {
        if (currentTutorial is not { CurrentStep: { isStarted: true } step }) return;
        bool isInSight = step.IsInSight(this);
        if (isInSight == panel.IsShowing()) return;
        if (isInSight) step.SetupTutorialView();
        else panel.Reset(showBackgroundMask: false);
    }

    public void CheckAndResetCurrentTutorial(bool forceReset) => currentTutorial?.CheckAndReset(forceReset);

    /// <summary>Hides the current step. The tour begins again later if it allows that.</summary>
    public void ResetTutorialView()
    {
        panel.Reset(showBackgroundMask: false);
        CheckAndResetCurrentTutorial(forceReset: false);
    }

    public void StartCurrentTutorial() => currentTutorial?.Start();

    public void AddTutorialItem(TutorialItem item)
    {
        if (!tutorialItems.Contains(item)) tutorialItems.Add(item);
    }

    /// <summary>Called when a control disappears. If the current step highlights it, the tour begins again later.</summary>
    public void RemoveTutorialItem(TutorialItem item)
    {
        bool isShown = currentTutorial is { CurrentStep: { isStarted: true } step } && step.screen == item.screen
            && Array.Exists(step.itemsToHighlight, shown => shown.id == item.id);
        if (tutorialItems.Remove(item) && isShown) CheckAndResetCurrentTutorial(forceReset: true);
    }

    public TutorialItem? GetTutorialItemWithId(string itemId, string screenId) => tutorialItems.Find(item => item.id == itemId && item.screen == screenId);

    /// <summary>Whether the current tour can start at a screen, or go on there.</summary>
    public bool HasTutorialToShow(string screenId) => currentTutorial?.CanStartTutorial(screenId) == true;

    public void OnScreenShown(string screenId)
    {
        var lastScreenId = currentScreenId;
        currentScreenId = screenId;
        SetCurrentTutorial(screenId);
        if (HasTutorialToShow(screenId))
        {
            StartCurrentTutorial();
            return;
        }
        bool hasLeftStep = currentTutorial?.CurrentStep.screen == lastScreenId && lastScreenId != screenId;
        if (hasLeftStep) currentTutorial!.CheckAndCompleteStep();
    }

    /// <summary>Called when the player uses a control. If that opens something, tours that begin with the control are no longer needed.</summary>
    internal void OnItemUsed(TutorialItem item) => Run(CompleteToursIfOpened(item));

    IEnumerator CompleteToursIfOpened(TutorialItem item)
    {
        yield return Wait.AppSeconds(kOpenTime);
        // A control that is still locked opens no screen, and so stays in front.
        if (!item.IsInFront) OnFound(item.id);
    }

    /// <summary>
    /// Called when the player has opened the place to which a control leads. Tours that would begin by pointing at this control count as completed.
    /// </summary>
    public void OnFound(string itemId)
    {
        foreach (var tour in tutorialSettings.tutorials)
            if (!tour.IsUnderWay && tour.BeginsAt(itemId)) tour.isCompleted = true;
    }

    public void OnTutorialStart(string tutorialId) => DebugLogger.Log($"The tour {tutorialId} begins");

    public void OnTutorialStepComplete(string tutorialId)
    {
        if (currentTutorial?.id == tutorialId && currentTutorial.CanStartTutorial(currentScreenId)) StartCurrentTutorial();
    }

    /// <summary>Called when the lobby is about to close for a match. Skips the current step if that is allowed.</summary>
    void OnGameStartInit()
    {
        if (IsTutorialInProgress()) currentTutorial!.CheckAndCompleteStep();
    }

    /// <summary>Called when the player is led into a room, such as by a link. Skips the current step of a core tour, and hides any other tour.</summary>
    void OnJoinedRoomViaDeeplink()
    {
        if (IsCoreTutorialInProgress()) currentTutorial!.CompleteCurrentStep();
        else ResetTutorialView();
    }

    /// <summary>
    /// Called when requests change. If there are friend requests, looks for a tour again, since the control to which it points may have appeared.
    /// </summary>
    void OnRequestUpdated()
    {
        if (VLRequestManager.FriendRequestsReceivedCount > 0) OnReadyToShowTutorial(currentScreenId);
    }

    /// <summary>Called when a tour is completed. Shows notifications that had to wait. The next tour is chosen when a screen opens.</summary>
    public void OnTutorialComplete(string tutorialId)
    {
        if (currentTutorial?.id == tutorialId) currentTutorial = null;
        InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);
    }

    /// <summary>Chooses the tour for a screen: the one in progress, a core tour, or the first that can start there and whose controls are visible.</summary>
    void SetCurrentTutorial(string screenId)
    {
        currentTutorial?.RestartAt(screenId);
        if (currentTutorial is { IsUnderWay: true }) return;
        currentTutorial = null;
        // Scripts that play the game set this to switch off all tutorials, not only that of the crates.
        if (CrateTutorial.IsSkipped || AreTutorialsCompleted) return;
        // Also completes tours that the player no longer needs, so that the search below skips them.
        var coreTour = LoadTutorial();
        currentTutorial = coreTour ?? Array.Find(tutorialSettings.tutorials,
            tour => !tour.isCompleted && tour.CanStartTutorial(screenId) && tour.CurrentStep.IsInSight(this));
    }

    /// <summary>
    /// Completes tours that the player no longer needs. Returns the first core tour whose conditions are met, whatever its screen, or null if there is none.
    /// </summary>
    Tutorial? LoadTutorial()
    {
        Tutorial? coreTour = null;
        foreach (var tour in tutorialSettings.tutorials)
        {
            if (tour.isCompleted) continue;
            if (tour.HasMetCompleteConditions()) tour.isCompleted = true;
            else if (coreTour is null && tour.isCore && tour.HasMetShowConditions()) coreTour = tour;
        }
        return coreTour;
    }

    /// <summary>Called when a screen is ready. Ignores screens without a name, and the home screen, which starts its tours itself.</summary>
    void OnReadyToShowTutorial(string screenId)
    {
        if (screenId is not ("" or kHome)) OnScreenShown(screenId);
    }

    void OnBackKeyNavigation(string screenId)
    {
        if (currentScreenId == screenId) CheckAndResetCurrentTutorial(forceReset: false);
    }

    /// <summary>Loads the guided tours, without faulty ones. If the file can't be read, there are none.</summary>
    IEnumerator LoadSettings(string settingsId)
    {
        yield return Wait.Until(() => AssetDLCManager.IsInitialized);
        var load = Content.Load<TutorialSettings>(settingsId);
        yield return load;
        Tutorial[] tours = load.Value?.tutorials ?? [];
        foreach (var tour in tours)
            foreach (var fault in tour.FindFaults()) DebugLogger.Log($"The tour {tour.id} {fault}");
        tutorialSettings = new(settingsId, Array.FindAll(tours, tour => !tour.FindFaults().Any()));
        foreach (var tour in tutorialSettings.tutorials) tour.SetTutorialController(this);
    }
}
