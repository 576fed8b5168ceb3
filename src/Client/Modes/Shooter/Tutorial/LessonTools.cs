using System.Collections;
using Tarsel.Analytics;

namespace Client;

/// <summary>What the lessons of the shooter and of the rumble do alike.</summary>
public sealed class LessonTools(Component lesson)
{
    const float kFade = 1.25f, kBob = 1;

    Routine? enumeratorArrow;
    int iPrevIndex = -1;

    static PWTutorialGameManager Manager => PWTutorialGameManager.Instance!;

    /// <summary>Marks on the ground lead there; without the arrow they only point.</summary>
    public void ShowTargetDirection(Node target, bool arrow)
    {
        StopArrow();
        enumeratorArrow = lesson.Run(arrow ? Manager.SetArrowByFromAndToPos(target) : Manager.SetLineByFromAndToPos(target));
    }

    public void StopArrow()
    {
        Manager.StopTargetArrow();
        lesson.Stop(enumeratorArrow);
        enumeratorArrow = null;
    }

    /// <summary>Points to the first toy that stands, anew whenever one more has gone.</summary>
    public bool ShowShootDirectionToZombie()
    {
        var standing = Manager.listZombie.Where(toy => toy.Active).ToList();
        if (standing.Count == 0) return false;
        int gone = Manager.listZombie.Count - standing.Count;
        if (gone != iPrevIndex) ShowTargetDirection(standing[0], false);
        iPrevIndex = gone;
        return true;
    }

    /// <summary>Only a player's first way through a lesson is told.</summary>
    public static bool LogFunnel(string step)
    {
        if (GameManager.GetInstance().ProfileManager.IsFirstTimeFTUELogSend) return false;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(step);
        return true;
    }

    public static void Bob(Node node, float height)
    {
        node.Active = true;
        Tween.StopAll(node);
        node.MoveTo(null, height, kBob).With(Ease.InOutQuart).Loop(-1, LoopKind.Back);
    }

    /// <summary>Comes out of the air, or goes into it.</summary>
    public static void DOFade(Node node, bool fadeIn)
    {
        node.Active = true;
        foreach (var picture in node.GetAllBelow<Graphic>())
        {
            picture.Alpha = fadeIn ? 0 : 1;
            picture.FadeTo(fadeIn ? 1 : 0, kFade);
        }
        if (!fadeIn) Tween.Wait(kFade).OnEnd(() => node.Active = false);
    }

    public static IEnumerator ShowCompletedPopup()
    {
        yield return null;
        ShowOnboardingStepsScript.Instance?.ReSetAllVarialbles();
        yield return null;
        UIManager.Instance.QueuePush(ScreenId.OnboardingRumbleCompletedPopupId, shouldHideCurrentScreen: true);
    }
}
