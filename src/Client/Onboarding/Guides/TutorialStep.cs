using System.Text.Json.Serialization;
using Client;

namespace VelMora;

/// <summary>One stop of a guided tour: what it shows on which screen, and what a tap does.</summary>
public sealed class TutorialStep
{
    public string stepId { get; set; } = "";
    public int sort { get; set; }

    /// <summary>By the name with which that screen announces itself.</summary>
    public string screen { get; set; } = "";
    public bool showBackgroundMask { get; set; }

    /// <summary>A tap beside what is shown ends the step.</summary>
    public bool canSkip { get; set; }
    public TutorialStepType type { get; set; }
    public string logStepName { get; set; } = "";
    public HighlightItem[] itemsToHighlight { get; set; } = [];
    public string[] disableItemIds { get; set; } = [];
    public string clickItemId { get; set; } = "";
    public string clickItemDeeplink { get; set; } = "";
    public bool showText { get; set; }
    public string textToDisplay { get; set; } = "";

    /// <summary>From the middle of what is shown, in its own widths and heights; the hand's likewise.</summary>
    public Vector2 textOffset { get; set; }
    public bool showHand { get; set; }
    public Vector2 pointerOffset { get; set; }
    public AnimType handAnimType { get; set; }
    public Vector3 handRotation { get; set; }

    /// <summary>After so long the step is over as if skipped; 0 means never. No file says it.</summary>
    [JsonIgnore] public long timeOutSeconds { get; set; }

    ITutorialController? tutorialController;
    CancellationTokenSource? mTimeOut;
    Action<bool>? onCompleted;

    public bool isStarted { get; private set; }

    /// <summary>It is before the player, who may also go on without it.</summary>
    internal bool CanSkipStep => canSkip && isStarted;

    public void Start(ITutorialController controller, Action<bool> whenCompleted)
    {
        if (isStarted) return;
        (tutorialController, onCompleted, isStarted) = (controller, whenCompleted, true);
        if (timeOutSeconds > 0) TimeOut((mTimeOut = new()).Token).Forget();
        SetupTutorialView();
    }

    public void Complete(bool skipped)
    {
        if (!isStarted) return;
        Reset();
        onCompleted?.Invoke(skipped);
    }

    public void Reset()
    {
        if (!isStarted) return;
        isStarted = false;
        mTimeOut?.Cancel();
        foreach (var item in Disabled) item.EnableButton(true);
        tutorialController!.tutorialView.Reset(false);
    }

    public void SetupTutorialView()
    {
        var view = tutorialController!.tutorialView;
        view.Reset(showBackgroundMask);
        view.SetStepCompleteCallback(Complete);
        view.SetCanSkipOnBG(canSkip);
        view.Show();
        view.ShowHand(showHand);
        view.ShowText(showText);
        view.SetText(ScriptLocalization.Get(textToDisplay));
        var pointer = new TutorialPointerDetailsArgs(pointerOffset, handAnimType, textOffset, handRotation.Z);
        view.SetClickTarget(clickItemId, clickItemDeeplink);
        // Words that belong to no control stand in the middle.
        if (!Array.Exists(itemsToHighlight, shown => shown.showPointer)) view.SetTextRect(new(0.5f), isInViewport: true);
        foreach (var shown in itemsToHighlight)
            if (tutorialController.GetTutorialItemWithId(shown.id, screen) is { } item) view.SetHighlightTarget(item, shown, pointer);
        foreach (var item in Disabled) item.EnableButton(false);
    }

    /// <summary>Everything that it shows lies open before the player, so that he is never left in the dark with nothing to tap.</summary>
    internal bool IsInSight(ITutorialController controller) =>
        itemsToHighlight.All(shown => controller.GetTutorialItemWithId(shown.id, screen) is { IsInFront: true });

    async Task TimeOut(CancellationToken stop)
    {
        await Clock.Delay(timeOutSeconds, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (!stop.IsCancellationRequested) Complete(skipped: true);
    }

    IEnumerable<TutorialItem> Disabled => disableItemIds.Select(id => tutorialController!.GetTutorialItemWithId(id, screen)).OfType<TutorialItem>();
}
