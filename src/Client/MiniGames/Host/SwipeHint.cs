using System.Collections;

namespace QZ_MiniTasks;

/// <summary>A hand that shows a gesture along some points, again and again, when the player hesitates.</summary>
public sealed class SwipeHint : Component
{
    [Field] Image TutorialHand = null!;
    [Field] Vector2[] mPoints = [];
    [Field] float tutorialStepDuration = 0.5f, mAfter = 4;

    Routine? mShowing;

    protected override void OnEnabled() => mShowing = Run(ShowTutorial());

    protected override void OnDisabled() => CancelTutorial();

    public void CancelTutorial()
    {
        Stop(mShowing);
        TutorialHand.Node.Active = false;
    }

    IEnumerator ShowTutorial()
    {
        TutorialHand.Node.Active = false;
        yield return Wait.Seconds(mAfter);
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
