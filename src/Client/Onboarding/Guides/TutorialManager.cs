using System.Collections;
using Client;

namespace VelMora;

/// <summary>Plays the guided tours: chooses one for the screen before the player and leads from step to step.</summary>
public sealed class TutorialManager : MonoBehaviourSingletonPersistentOnAwake<TutorialManager>, ITutorialController
{
    internal const string kSettings = "set-001";
    const string kHome = "home";
    const float kUntilOpen = 1;

    [Field] TutorialPanel panel = null!;

    readonly PlayerOwned<Tutorial?> mCurrent = new();
    readonly List<TutorialItem> tutorialItems = [];
    TutorialSettingsInfo tutorialSettings = new("", []);
    string currentScreenId = "";

    Tutorial? currentTutorial { get => mCurrent.Value; set => mCurrent.Value = value; }

    public ITutorialView tutorialView => panel;
    public Tutorial? GetCurrentTutorial() => currentTutorial;
    public bool AreTutorialsCompleted => tutorialSettings.tutorials.All(tour => tour.isCompleted);

    /// <summary>What is offered to rent waits for these.</summary>
    public bool AreCoreTutorialsCompleted => tutorialSettings.tutorials.All(tour => !tour.isCore || tour.isCompleted);

    public bool IsTutorialInProgress() => currentTutorial is { CurrentStep.isStarted: true };

    /// <summary>Nothing else may lead the player away from it.</summary>
    public bool IsCoreTutorialInProgress() => currentTutorial is { isCore: true, CurrentStep.isStarted: true };

    public bool IsHomeTutorialShowing() => IsTutorialInProgress() && currentTutorial!.CurrentStep.screen == kHome;

    /// <summary>How to begin the tour that waits at home; null if there is none.</summary>
    public static Action? WhenDueAtHome() => Instance is { } tours && tours.HasTutorialToShow(kHome) ? () => tours.OnScreenShown(kHome) : null;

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

    /// <summary>Whoever quits in the middle has seen it.</summary>
    protected override void OnQuit() => currentTutorial?.CheckAndCompleteStep();

    /// <summary>While another screen lies over what a step shows, the step waits unseen.</summary>
    protected override void OnLateFrame()
    {
        if (currentTutorial is not { CurrentStep: { isStarted: true } step }) return;
        bool isInSight = step.IsInSight(this);
        if (isInSight == panel.IsShowing()) return;
        if (isInSight) step.SetupTutorialView();
        else panel.Reset(false);
    }

    public void CheckAndResetCurrentTutorial(bool forceReset) => currentTutorial?.CheckAndReset(forceReset);

    /// <summary>The player has been led elsewhere.</summary>
    public void ResetTutorialView()
    {
        panel.Reset(false);
        CheckAndResetCurrentTutorial(forceReset: false);
    }

    public void StartCurrentTutorial() => currentTutorial?.Start();

    public void AddTutorialItem(TutorialItem item)
    {
        if (!tutorialItems.Contains(item)) tutorialItems.Add(item);
    }

    /// <summary>The tour begins anew another time if what it shows has gone.</summary>
    public void RemoveTutorialItem(TutorialItem item)
    {
        bool isShown = currentTutorial is { CurrentStep: { isStarted: true } step } && step.screen == item.screen
            && Array.Exists(step.itemsToHighlight, shown => shown.id == item.id);
        if (tutorialItems.Remove(item) && isShown) CheckAndResetCurrentTutorial(forceReset: true);
    }

    public TutorialItem? GetTutorialItemWithId(string itemId, string screenId) => tutorialItems.Find(item => item.id == itemId && item.screen == screenId);

    public bool HasTutorialToShow(string screenId)
    {
        SetCurrentTutorial(screenId);
        return currentTutorial?.CanStartTutorial(screenId) == true;
    }

    public void OnScreenShown(string screenId)
    {
        var lastScreenId = currentScreenId;
        currentScreenId = screenId;
        if (HasTutorialToShow(screenId)) StartCurrentTutorial();
        else if (currentTutorial is { } tour && tour.CurrentStep.screen == lastScreenId && lastScreenId != screenId) tour.CheckAndCompleteStep();
    }

    /// <summary>Who finds his way by himself is not shown it later.</summary>
    internal void OnItemUsed(TutorialItem item) => Run(TickOff(item));

    IEnumerator TickOff(TutorialItem item)
    {
        yield return Wait.AppSeconds(kUntilOpen);
        // what is locked still opens nothing
        if (!item.IsInFront) OnFound(item.id);
    }

    /// <summary>He stands where that item leads, whichever way he came.</summary>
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

    /// <summary>The match begins and takes the lobby away: what it was just shown counts as seen.</summary>
    void OnGameStartInit()
    {
        if (IsTutorialInProgress()) currentTutorial!.CheckAndCompleteStep();
    }

    /// <summary>Whoever has found into a friend's room needs no first steps any more.</summary>
    void OnJoinedRoomViaDeeplink()
    {
        if (IsCoreTutorialInProgress()) currentTutorial!.CompleteCurrentStep();
        else ResetTutorialView();
    }

    /// <summary>What the screen before the player shows may have come only now.</summary>
    void OnRequestUpdated()
    {
        if (VLRequestManager.FriendRequestsReceivedCount > 0) OnReadyToShowTutorial(currentScreenId);
    }

    /// <summary>The next one is chosen when a screen has been shown. Friends who called meanwhile have their turn.</summary>
    public void OnTutorialComplete(string tutorialId)
    {
        if (currentTutorial?.id == tutorialId) currentTutorial = null;
        InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);
    }

    /// <summary>The first that is neither done nor too early, and whose way lies open; one that is under way stays.</summary>
    void SetCurrentTutorial(string screenId)
    {
        currentTutorial?.BeginAnewAt(screenId);
        if (currentTutorial is { IsUnderWay: true }) return;
        currentTutorial = null;
        if (CrateTutorial.IsSkipped || AreTutorialsCompleted) return;
        LoadTutorial();
        currentTutorial ??= Array.Find(tutorialSettings.tutorials,
            tour => !tour.isCompleted && tour.CanStartTutorial(screenId) && tour.CurrentStep.IsInSight(this));
    }

    /// <summary>Ticks off what the player needs no more. A core tour has its turn before all others, on whatever screen it begins.</summary>
    void LoadTutorial()
    {
        foreach (var tour in tutorialSettings.tutorials)
        {
            if (tour.isCompleted) continue;
            if (tour.HasMetCompleteConditions()) tour.isCompleted = true;
            else if (currentTutorial is null && tour.isCore && tour.HasMetShowConditions()) currentTutorial = tour;
        }
    }

    /// <summary>At home the news come first, and home tells when it is the tours' turn. A popup has no name: it comes and goes.</summary>
    void OnReadyToShowTutorial(string screenId)
    {
        if (screenId is not ("" or kHome)) OnScreenShown(screenId);
    }

    void OnBackKeyNavigation(string screenId)
    {
        if (currentScreenId == screenId) CheckAndResetCurrentTutorial(forceReset: false);
    }

    /// <summary>Without the file, or with a broken one, there are no tours; nobody waits for them.</summary>
    IEnumerator LoadSettings(string settingsId)
    {
        yield return Wait.Until(() => AssetDLCManager.IsInitialized);
        var load = Content.Load<TutorialSettings>(settingsId);
        yield return load;
        foreach (var tour in load.Value?.tutorials ?? [])
            foreach (var fault in tour.FindFaults()) DebugLogger.Log($"The tour {tour.id} {fault}");
        tutorialSettings = new(settingsId, [.. load.Value?.tutorials.Where(tour => !tour.FindFaults().Any()) ?? []]);
        foreach (var tour in tutorialSettings.tutorials) tour.SetTutorialController(this);
    }
}
