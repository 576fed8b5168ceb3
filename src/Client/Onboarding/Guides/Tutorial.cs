using Client;
using Tarsel.Analytics;

namespace VelMora;

/// <summary>A guided tour through the menus: its steps, its conditions and the player's progress.</summary>
public sealed class Tutorial : IDisposable
{
    /// <summary>Also the key in the local storage that says whether the tour is completed.</summary>
    public string id { get; set; } = "";
    public TutorialStep[] steps { get; set; } = [];
    public ConditionExpression? showConditionExpression { get; set; }

    /// <summary>Conditions under which the player no longer needs the tour.</summary>
    public ConditionExpression? completionConditionExpression { get; set; }

    /// <summary>True if the tour goes before others, and must be completed before outfits are offered for rent.</summary>
    public bool isCore { get; set; }

    /// <summary>True if the tour begins again after the player has left it halfway.</summary>
    public bool allowResetOnFail { get; set; }

    public int currentStepIndex { get; private set; }

    ITutorialController? tutorialController;
    bool isStarted;

    public bool isCompleted
    {
        get => LocalStorage.Instance.GetBool(id);
        set
        {
            if (value) LocalStorage.Instance.SetBool(id, true);
            else LocalStorage.Instance.DeleteKey(id);
        }
    }

    public bool IsUnderWay => currentStepIndex > 0 || CurrentStep.isStarted;

    internal TutorialStep CurrentStep => steps[currentStepIndex];

    public bool HasMetShowConditions() => showConditionExpression?.HasMetConditions() ?? true;

    public bool HasMetCompleteConditions() => completionConditionExpression is { conditions.Length: > 0 } wanted && wanted.HasMetConditions();

    /// <summary>Whether the tour can start at a screen, or go on there. Its conditions count only for the start.</summary>
    public bool CanStartTutorial(string screenId) => CurrentStep.screen == screenId && (currentStepIndex > 0 || HasMetShowConditions());

    internal bool BeginsAt(string itemId) => Array.Exists(steps[0].itemsToHighlight, shown => shown.id == itemId);

    public void SetTutorialController(ITutorialController controller) => tutorialController = controller;

    public void Start()
    {
        if (!isStarted) tutorialController!.OnTutorialStart(id);
        isStarted = true;
        CurrentStep.Start(tutorialController!, OnStepComplete);
    }

    public bool CanSkipCurrentStep => CurrentStep.CanSkipStep;

    /// <summary>Skips the current step if that is allowed.</summary>
    public void CheckAndCompleteStep()
    {
        if (CanSkipCurrentStep) CompleteCurrentStep();
    }

    /// <summary>Skips the current step, even if players may not skip it.</summary>
    public void CompleteCurrentStep() => CurrentStep.Complete(skipped: true);

    /// <summary>Goes back to the first step if the player has returned to its screen without reaching the screen of the current step.</summary>
    internal void RestartAt(string screenId)
    {
        if (!CurrentStep.isStarted && CurrentStep.screen != screenId && steps[0].screen == screenId) currentStepIndex = 0;
    }

    public void CheckAndReset(bool forceReset)
    {
        bool mayReset = allowResetOnFail || forceReset;
        if (!mayReset || !IsUnderWay) return;
        CurrentStep.Reset();
        currentStepIndex = 0;
    }

    /// <summary>Resets the tour. Called when it is no longer the player's current one.</summary>
    public void Dispose() => CheckAndReset(forceReset: true);

    /// <summary>Returns the errors that keep the tour from being played.</summary>
    internal IEnumerable<string> FindFaults()
    {
        if (id.Length == 0) yield return "has no id";
        if (steps.Length == 0) yield return "has no steps";
        foreach (var expression in new[] { showConditionExpression, completionConditionExpression })
            foreach (var fault in expression?.FindFaults() ?? []) yield return fault;
    }

    void OnStepComplete(bool skipped)
    {
        if (CurrentStep.logStepName is { Length: > 0 } name) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(name);
        bool wasLastStep = currentStepIndex + 1 >= steps.Length;
        if (wasLastStep)
        {
            Complete();
            return;
        }
        currentStepIndex++;
        // The controller starts the next step now if the player is already at its screen.
        tutorialController!.OnTutorialStepComplete(id);
        bool needsOtherScreen = !CurrentStep.isStarted;
        // A player who skips a step isn't led to another screen, so the tour ends.
        if (skipped && needsOtherScreen) Complete();
    }

    void Complete()
    {
        currentStepIndex = 0;
        isCompleted = true;
        tutorialController!.OnTutorialComplete(id);
    }
}
