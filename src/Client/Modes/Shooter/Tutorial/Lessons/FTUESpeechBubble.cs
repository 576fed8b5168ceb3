using System.Collections;

namespace Client;

/// <summary>The coach of the short tutorial. Each message has its own callbacks, for example one that is called when the player reaches a place.</summary>
public sealed class FTUESpeechBubble : CoachBubble
{
    Action<ACTIONS>? actionAutoClose, actionAfterReachTarget, actionPlayAnim, actionZombiesTarget;
    ACTIONS actionAutoCloseId = ACTIONS.NONE, actionAfterReachTargetId = ACTIONS.NONE, actionPlayAnimId = ACTIONS.NONE, actionZombiesId = ACTIONS.NONE;

    public static FTUESpeechBubble? Instance { get; private set; }

    /// <param name="playAnim">Called when a message without closing time has appeared, and again when the player reaches the target.</param>
    public void ShowMessage(string text, float autoCloseTime, Action<ACTIONS>? autoClose = null, ACTIONS autoCloseId = ACTIONS.NONE,
        Node? fromTarget = null, Node? toTarget = null, float targetDistance = 0,
        Action<ACTIONS>? afterReachTarget = null, ACTIONS afterReachTargetId = ACTIONS.NONE,
        Action<ACTIONS>? playAnim = null, ACTIONS playAnimId = ACTIONS.NONE, Action<ACTIONS>? zombiesTarget = null, ACTIONS zombiesId = ACTIONS.NONE)
    {
        fAutoCloseTime = autoCloseTime;
        actionAutoClose = autoClose;
        actionAutoCloseId = autoCloseId;
        actionAfterReachTarget = afterReachTarget;
        actionAfterReachTargetId = afterReachTargetId;
        actionPlayAnim = playAnim;
        actionPlayAnimId = playAnimId;
        // A message without this callback keeps the earlier one, so that the base class goes on counting the toys that are knocked out.
        if (zombiesTarget is not null)
        {
            actionZombiesTarget = zombiesTarget;
            actionZombiesId = zombiesId;
            isZombieSpawn = true;
        }
        SetTargets(fromTarget, toTarget, targetDistance);
        Say(text, watchesTarget: afterReachTarget is not null);
    }

    public override void ReSetAllVarialbles()
    {
        base.ReSetAllVarialbles();
        actionAutoClose = actionAfterReachTarget = actionPlayAnim = actionZombiesTarget = null;
        actionAutoCloseId = actionAfterReachTargetId = actionPlayAnimId = actionZombiesId = ACTIONS.NONE;
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override IEnumerator Close()
    {
        mSpeechBubbleContainer.Active = false;
        yield return Wait.Seconds(1);
        actionAutoClose?.Invoke(actionAutoCloseId);
    }

    protected override void OnStays() => actionPlayAnim?.Invoke(actionPlayAnimId);

    protected override void OnReached()
    {
        // Read first, because actionPlayAnim may show the next message, which replaces them.
        var afterReach = actionAfterReachTarget;
        var id = actionAfterReachTargetId;
        actionPlayAnim?.Invoke(actionPlayAnimId);
        afterReach?.Invoke(id);
    }

    protected override void OnAllToysDown() => actionZombiesTarget?.Invoke(actionZombiesId);
}
