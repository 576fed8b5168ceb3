using Tarsel.Analytics;

namespace Client;

/// <summary>Base class for tutorials. Gives access to the scene, leads the player with a trail, and reports steps to analytics.</summary>
public abstract class Lesson : Component
{
    const float kBobTime = 1;

    Routine? enumeratorArrow;

    protected static PWTutorialGameManager Manager => PWTutorialGameManager.Instance!;
    protected static TutorialToys Toys => Manager.Toys;
    protected static PowerUpButton Power => Manager.mPowerButton;
    protected static GameManager Game => GameManager.GetInstance();
    protected static Node Me => Manager.mainPlayer!.Node;

    /// <summary>True if this tutorial is needed. The scene contains all of them, but at most one is active.</summary>
    protected abstract bool IsWanted { get; }

    /// <summary>Shows a trail on the ground that leads to a target.</summary>
    /// <param name="arrow">True for arrows to follow, false for dots that only show where to look.</param>
    public void ShowTargetDirection(Node target, bool arrow)
    {
        StopArrow();
        enumeratorArrow = Run(arrow ? Manager.SetArrowByFromAndToPos(target) : Manager.SetLineByFromAndToPos(target));
    }

    /// <summary>Knocks out all toys, and stops their sound.</summary>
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

    /// <summary>Shows or hides the hints: the keys for walking, and the mouse for shooting.</summary>
    protected static void ShowKeys(bool move, bool aim)
    {
        Manager.mFtueHand.Active = move;
        Manager.mAimFtueHand.Active = aim;
    }

    /// <summary>Removes the power-up from its button, and hides the button.</summary>
    protected static void HidePowerUp() => Power.ReSetPowerUpButtonInfo(isMyPlayerDeath: true);

    /// <summary>Reports a step to analytics. Returns false if the player has finished or skipped a tutorial before: then nothing is reported.</summary>
    protected static bool LogFunnel(string step)
    {
        if (Game.ProfileManager.IsFirstTimeFTUELogSend) return false;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(step);
        return true;
    }

    /// <summary>Shows a node, and moves it up and down for ever between its present height and the given one.</summary>
    protected static void Bob(Node node, float height)
    {
        node.Active = true;
        Tween.StopAll(node);
        node.MoveTo(x: null, height, kBobTime).With(Ease.InOutQuart).Loop(times: -1, LoopKind.Back);
    }
}
