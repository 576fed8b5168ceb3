using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Fetches the nearest power-up.</summary>
public sealed class FetchGift : BotTask
{
    const float kSearchInterval = 0.5f, kListLifetime = 3, kWalkTimeout = 9, kPickupTimeout = 1.2f, kArrivalDistance = 1.2f, kRefusalTime = 15;

    static PickableItem[] sGifts = [];
    static double sListedAt = double.MaxValue;

    readonly Dictionary<PickableItem, double> mRefused = [];
    PickableItem? mGift;
    double mNextLook, mGivesUpAt;
    /// <summary>Time at which the bot reached the power-up; null before that.</summary>
    double? mArrivedAt;

    /// <summary>Distance in units beyond which power-ups are ignored.</summary>
    public float Within { get; set; } = 14;
    /// <summary>Name of the power-ups to fetch; empty for all.</summary>
    public string Only { get; set; } = "";

    public override void OnStart()
    {
        mGift = null;
        if (Clock.Now < mNextLook) return;
        mNextLook = Clock.Now + kSearchInterval;
        mGift = Find();
        mGivesUpAt = Clock.Now + kWalkTimeout;
        mArrivedAt = null;
    }

    public override TreeStatus OnUpdate()
    {
        if (!mGift.IsAlive() || !mGift.Node.IsActive || !mGift.Pickable) return TreeStatus.Failure;
        bool isAtGift = Vector2.Distance(Place, mGift.Node.WorldPosition) < kArrivalDistance;
        if (isAtGift) mArrivedAt ??= Clock.Now;
        bool cannotReachGift = Clock.Now > mGivesUpAt;
        bool cannotPickUpGift = mArrivedAt is { } arrivedAt && Clock.Now > arrivedAt + kPickupTimeout;
        if (cannotReachGift || cannotPickUpGift)
        {
            mRefused[mGift] = Clock.Now + kRefusalTime;
            return TreeStatus.Failure;
        }
        GoTo(mGift.Node.WorldPosition);
        return TreeStatus.Running;
    }

    // The list is kept for some time, since new power-ups seldom appear but all bots look all the time.
    static PickableItem[] Gifts()
    {
        // The list may come from an earlier game in this process, whose clock was ahead.
        bool isListRecent = Clock.Now >= sListedAt && Clock.Now < sListedAt + kListLifetime;
        if (isListRecent) return sGifts;
        sListedAt = Clock.Now;
        sGifts = Scenes.FindAll<PickableItem>(includeInactive: true);
        return sGifts;
    }

    PickableItem? Find()
    {
        PickableItem? best = null;
        var nearest = Within;
        foreach (var gift in Gifts())
        {
            if (!gift.IsAlive() || !gift.Node.IsActive || !gift.Pickable) continue;
            if (Only != "" && gift.Node.Name != Only) continue;
            if (mRefused.TryGetValue(gift, out var until) && Clock.Now < until) continue;
            var distance = Vector2.Distance(Place, gift.Node.WorldPosition);
            if (distance < nearest)
            {
                best = gift;
                nearest = distance;
            }
        }
        return best;
    }
}
