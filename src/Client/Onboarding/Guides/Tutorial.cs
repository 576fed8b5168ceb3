using Client;
using Tarsel.Analytics;

namespace VelMora;

/// <summary>One guided tour through the menus: its steps, when it may begin, and how far the player is.</summary>
public sealed class Tutorial : IDisposable
{
    /// <summary>Also the key under which the local store keeps that it is done.</summary>
    public string id { get; set; } = "";
    public TutorialStep[] steps { get; set; } = [];
    public ConditionExpression? showConditionExpression { get; set; }

    /// <summary>Whoever has come this far needs no tour any more.</summary>
    public ConditionExpression? completionConditionExpression { get; set; }

    /// <summary>Outfits are not offered before such a tour is done.</summary>
    public bool isCore { get; set; }

    /// <summary>It begins anew when the player leaves in the middle.</summary>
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

    /// <summary>One that is under way goes on whatever has changed since.</summary>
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

    /// <summary>The player has gone on by himself.</summary>
    public void CheckAndCompleteStep()
    {
        if (CanSkipCurrentStep) CompleteCurrentStep();
    }

    public void CompleteCurrentStep() => CurrentStep.Complete(skipped: true);

    /// <summary>The player is back where it began, and has not got to the screen to which it led.</summary>
    internal void BeginAnewAt(string screenId)
    {
        if (!CurrentStep.isStarted && CurrentStep.screen != screenId && steps[0].screen == screenId) currentStepIndex = 0;
    }

    public void CheckAndReset(bool forceReset)
    {
        if ((!allowResetOnFail && !forceReset) || !IsUnderWay) return;
        CurrentStep.Reset();
        currentStepIndex = 0;
    }

    /// <summary>For another player it begins anew.</summary>
    public void Dispose() => CheckAndReset(forceReset: true);

    /// <summary>What keeps it from being played.</summary>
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
        if (currentStepIndex + 1 < steps.Length)
        {
            currentStepIndex++;
            tutorialController!.OnTutorialStepComplete(id);
            // whoever waves it away is not led on to another screen: he has seen it
            if (!skipped || CurrentStep.isStarted) return;
        }
        currentStepIndex = 0;
        isCompleted = true;
        tutorialController!.OnTutorialComplete(id);
    }
}
