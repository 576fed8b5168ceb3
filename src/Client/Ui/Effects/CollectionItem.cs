/*
 * Plays a shower of items as one coroutine. CollectItem stores the amount and the callback and
 * starts Collect, which makes the items at spawnPos, scatters them and, after a pause, sends them
 * to targetPos one by one. Arrive reports each item and destroys it. The items list holds those
 * that have not arrived yet, and IsFlying depends on it.
 */
using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Makes items such as coins or trophies burst out of one spot and fly to their counter.</summary>
public sealed class CollectionItem : Component
{
    const float kItemInterval = 0.02f, kPunchScale = 0.5f;

    [Field] Template itemPrafab = null!;
    [Field] Node itemParent = null!;
    [Field] Node spawnPos = null!;
    [Field] Node targetPos = null!;
    [Field] int count = 8;
    [Field] float spawnDuration = 2;
    [Field] float moveDuration = 1;
    [Field] float reactDuration = 0.1f;
    [Field] float delay = 0.5f;
    [Field] float minX = -160;
    [Field] float maxX = 160;
    [Field] float minY = -100;
    [Field] float maxY = 100;
    [Field] Sound? m_ClaimFx;

    readonly List<Node> items = [];
    Tween? punch;
    Action? itemCallback;

    /// <summary>True while items are on their way.</summary>
    public bool IsFlying => items.Count > 0;

    /// <summary>Starts the animation with that many items. The callback runs for each item that arrives.</summary>
    public void CollectItem(int count, Action? callback)
    {
        this.count = count;
        itemCallback = callback;
        // The old routine must end first, or it would go on moving items that ResetData destroys
        // at the start of the new one.
        StopRoutines();
        Run(Collect());
    }

    public void ResetData()
    {
        foreach (var item in items) item.Destroy();
        items.Clear();
    }

    IEnumerator Collect()
    {
        ResetData();
        for (int i = 0; i < count; i++) items.Add(Make());
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        // The last item lies in front, so it starts first.
        var flying = items.AsEnumerable().Reverse().ToArray();
        // The array is a copy, so Arrive can remove items from the list while the second loop is
        // still sending others.
        foreach (var item in flying)
        {
            Burst(item);
            yield return Wait.Seconds(kItemInterval);
        }
        yield return Wait.Seconds(delay);
        foreach (var item in flying)
        {
            // Read anew for each item, so later ones still aim correctly if the counter moves.
            var target = targetPos.WorldPosition;
            item.FlyTo(target.X, target.Y, moveDuration).With(Ease.InBack).OnEnd(() => Arrive(item));
            yield return Wait.Seconds(kItemInterval);
        }
    }

    Node Make()
    {
        var item = itemPrafab.Make(itemParent);
        item.WorldPosition = spawnPos.WorldPosition;
        // All items are made at once on the same spot, so they stay invisible until Burst fades
        // them in.
        if (item.Get<Image>() is { } image) image.Alpha = 0;
        return item;
    }

    void Burst(Node item)
    {
        var to = spawnPos.WorldPosition + new Vector2(Util.GetRandomNumber(minX, maxX), Util.GetRandomNumber(minY, maxY));
        item.Get<Image>()?.FadeTo(1, spawnDuration);
        item.FlyTo(to.X, to.Y, spawnDuration).With(Ease.InBack).OnEnd(() => item.Punch(new(kPunchScale), spawnDuration).With(Ease.InOutElastic));
    }

    void Arrive(Node item)
    {
        // Items leave 0.02 apart and a punch lasts 0.1 by default, so several arrivals share one
        // punch and one sound. The callback still runs for each.
        if (punch is not { IsPlaying: true })
        {
            QZ_SoundManager.Instance.PlayAudioClip(m_ClaimFx);
            punch = targetPos.Punch(new(kPunchScale), reactDuration).With(Ease.InOutElastic);
        }
        // Runs before the item leaves the list, so IsFlying is still true inside the callback,
        // even for the last item.
        itemCallback?.Invoke();
        items.Remove(item);
        item.Destroy();
    }
}
