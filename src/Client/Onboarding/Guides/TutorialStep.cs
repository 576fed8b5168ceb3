using System.Collections;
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

    TutorialManager? mController;
    Routine? mTimeOut;
    Action<bool>? onCompleted;

    public bool isStarted { get; private set; }

    public void Start(TutorialManager controller, Action<bool> whenCompleted)
    {
        if (isStarted) return;
        (mController, onCompleted, isStarted) = (controller, whenCompleted, true);
        if (timeOutSeconds > 0) mTimeOut = controller.Run(TimeOut());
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
        mController!.Stop(mTimeOut);
        foreach (var item in Disabled) item.EnableButton(true);
        mController!.tutorialView.Reset(false);
    }

    public void SetupTutorialView()
    {
        var view = mController!.tutorialView;
        view.Reset(showBackgroundMask);
        view.SetStepCompleteCallback(Complete);
        view.SetCanSkipOnBG(canSkip);
        view.Show();
        view.ShowHand(showHand);
        view.ShowText(showText);
        view.SetText(ScriptLocalization.Get(textToDisplay));
        var pointer = new TutorialPointerDetailsArgs(pointerOffset, handAnimType, textOffset, handRotation.Z);
        foreach (var shown in itemsToHighlight)
            if (mController.GetTutorialItemWithId(shown.id, screen) is { } item) view.SetHighlightTarget(item, shown, pointer);
        foreach (var item in Disabled) item.EnableButton(false);
    }

    /// <summary>Everything that it shows lies open before the player, so that he is never left in the dark with nothing to tap.</summary>
    internal bool IsInSight(TutorialManager controller) =>
        itemsToHighlight.All(shown => controller.GetTutorialItemWithId(shown.id, screen) is { IsInFront: true });

    IEnumerator TimeOut()
    {
        yield return Wait.AppSeconds(timeOutSeconds);
        Complete(skipped: true);
    }

    IEnumerable<TutorialItem> Disabled => disableItemIds.Select(id => mController!.GetTutorialItemWithId(id, screen)).OfType<TutorialItem>();
}
