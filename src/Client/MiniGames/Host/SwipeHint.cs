using System.Collections;

namespace QZ_MiniTasks;

/// <summary>A hand that shows a gesture along some points, again and again, when the player hesitates.</summary>
public sealed class SwipeHint : Component
{
    [Field] Image TutorialHand = null!;
    [Field] Vector2[] mPoints = [];
    [Field] float tutorialStepDuration = 0.5f;

    /// <summary>Seconds without a touch until the hand appears.</summary>
    [Field] float mAfter = 4;

    Routine? mShowing;
    double mHintTime;

    protected override void OnEnabled() => StartAfterRest();

    protected override void OnDisabled() => CancelTutorial();

    /// <summary>Called when the player does something: hides the hand until they hesitate again.</summary>
    public void Postpone()
    {
        if (TutorialHand.Node.Active) StartAfterRest();
        else mHintTime = Clock.AppNow + mAfter; // The waiting routine reads this time.
    }

    void StartAfterRest()
    {
        CancelTutorial();
        mHintTime = Clock.AppNow + mAfter;
        mShowing = Run(ShowTutorial());
    }

    public void CancelTutorial()
    {
        Stop(mShowing);
        TutorialHand.Node.Active = false;
    }

    IEnumerator ShowTutorial()
    {
        yield return Wait.Until(() => Clock.AppNow >= mHintTime);
        while (true)
        {
            TutorialHand.Node.Position = mPoints[0];
            TutorialHand.Alpha = 0;
            TutorialHand.Node.Active = true;
            yield return TutorialHand.FadeTo(1, tutorialStepDuration / 2);
            foreach (var point in mPoints.Skip(1)) yield return TutorialHand.Node.MoveTo(point.X, point.Y, tutorialStepDuration);
            yield return TutorialHand.FadeTo(0, tutorialStepDuration / 2);
        }
    }
}
