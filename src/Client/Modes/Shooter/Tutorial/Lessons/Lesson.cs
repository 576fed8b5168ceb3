using Tarsel.Analytics;

namespace Client;

/// <summary>What every lesson works with: the scene, the trail on the ground, the statistics.</summary>
public abstract class Lesson : Component
{
    const float kBob = 1;

    Routine? enumeratorArrow;

    protected static PWTutorialGameManager Manager => PWTutorialGameManager.Instance!;
    protected static TutorialToys Toys => Manager.Toys;
    protected static PowerUpButton Power => Manager.mPowerButton;
    protected static GameManager Game => GameManager.GetInstance();
    protected static Node Me => Manager.mainPlayer!.Node;

    /// <summary>All lessons lie in one scene; only one of them is awake.</summary>
    protected abstract bool IsWanted { get; }

    /// <summary>Marks on the ground lead there; without the arrow they only point.</summary>
    public void ShowTargetDirection(Node target, bool arrow)
    {
        StopArrow();
        enumeratorArrow = Run(arrow ? Manager.SetArrowByFromAndToPos(target) : Manager.SetLineByFromAndToPos(target));
    }

    /// <summary>The coach sweeps them away like any that fall.</summary>
    public void KillAllZombies()
    {
        foreach (var toy in Manager.listHealth) toy.Current = 0;
        Toys.StopeTextTypingClip();
    }

    protected override void OnCreated() => Node.Active = IsWanted;

    protected void StopArrow()
    {
        Manager.StopTargetArrow();
        Stop(enumeratorArrow);
        enumeratorArrow = null;
    }

    protected static void ShowSticks(bool move, bool aim)
    {
        Manager.ShowMovementJoystick(move);
        Manager.ShowShootAimJoystick(aim);
    }

    /// <summary>The keys that walk, the mouse that shoots.</summary>
    protected static void ShowKeys(bool move, bool aim) => (Manager.mFtueHand.Active, Manager.mAimFtueHand.Active) = (move, aim);

    /// <summary>Only a player's first way through a lesson is told.</summary>
    protected static bool LogFunnel(string step)
    {
        if (Game.ProfileManager.IsFirstTimeFTUELogSend) return false;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(step);
        return true;
    }

    protected static void Bob(Node node, float height)
    {
        node.Active = true;
        Tween.StopAll(node);
        node.MoveTo(null, height, kBob).With(Ease.InOutQuart).Loop(-1, LoopKind.Back);
    }
}
