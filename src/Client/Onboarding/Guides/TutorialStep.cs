using System.Text.Json.Serialization;
using Client;

namespace VelMora;

/// <summary>A step of a guided tour: what it highlights on which screen, and what a tap does.</summary>
public sealed class TutorialStep
{
    public string stepId { get; set; } = "";
    public int sort { get; set; }

    /// <summary>Name that guided tours use for the screen of the step, such as "home".</summary>
    public string screen { get; set; } = "";
    public bool showBackgroundMask { get; set; }

    /// <summary>True if a tap beside the highlighted controls skips the step.</summary>
    public bool canSkip { get; set; }
    public TutorialStepType type { get; set; }
    public string logStepName { get; set; } = "";
    public HighlightItem[] itemsToHighlight { get; set; } = [];
    public string[] disableItemIds { get; set; } = [];
    public string clickItemId { get; set; } = "";
    public string clickItemDeeplink { get; set; } = "";
    public bool showText { get; set; }
    public string textToDisplay { get; set; } = "";

    /// <summary>
    /// Offset of the text from the centre of the control, in multiples of the control's size. <see cref="pointerOffset"/> is the same for the hand.
    /// </summary>
    public Vector2 textOffset { get; set; }
    public bool showHand { get; set; }
    public Vector2 pointerOffset { get; set; }
    public AnimType handAnimType { get; set; }
    public Vector3 handRotation { get; set; }

    /// <summary>Seconds after which the step counts as skipped; 0 means never. No tour uses it yet.</summary>
    [JsonIgnore] public long timeOutSeconds { get; set; }

    ITutorialController? tutorialController;
    CancellationTokenSource? mTimeOutCancellation;
    Action<bool>? onCompleted;

    public bool isStarted { get; private set; }

    /// <summary>True if the step is shown and may be skipped.</summary>
    internal bool CanSkipStep => canSkip && isStarted;

    /// <param name="whenCompleted">Receives true if the step was skipped.</param>
    public void Start(ITutorialController controller, Action<bool> whenCompleted)
    {
        if (isStarted) return;
        tutorialController = controller;
        onCompleted = whenCompleted;
        isStarted = true;
        if (timeOutSeconds > 0)
        {
            mTimeOutCancellation = new();
            TimeOut(mTimeOutCancellation.Token).Forget();
        }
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
        mTimeOutCancellation?.Cancel();
        foreach (var item in Disabled) item.EnableButton(true);
        tutorialController!.tutorialView.Reset(showBackgroundMask: false);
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
        // The text appears beside the control with the pointer. If there is none, it is shown in the middle of the screen.
        if (!Array.Exists(itemsToHighlight, shown => shown.showPointer)) view.SetTextRect(new(0.5f), isInViewport: true);
        foreach (var shown in itemsToHighlight)
            if (tutorialController.GetTutorialItemWithId(shown.id, screen) is { } item) view.SetHighlightTarget(item, shown, pointer);
        foreach (var item in Disabled) item.EnableButton(false);
    }

    /// <summary>True if all controls of the step are visible, and no other screen covers them.</summary>
    internal bool IsInSight(ITutorialController controller) =>
        itemsToHighlight.All(shown => controller.GetTutorialItemWithId(shown.id, screen) is { IsInFront: true });

    async Task TimeOut(CancellationToken stop)
    {
        await Clock.Delay(timeOutSeconds, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (!stop.IsCancellationRequested) Complete(skipped: true);
    }

    IEnumerable<TutorialItem> Disabled => disableItemIds.Select(id => tutorialController!.GetTutorialItemWithId(id, screen)).OfType<TutorialItem>();
}
