using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Fetches the nearest thing that lies about.</summary>
public sealed class FetchGift : BotTask
{
    const float kLooksAgain = 0.5f, kLists = 3, kPatience = 9, kStands = 1.2f, kNear = 1.2f, kSulks = 15;

    static PickableItem[] sGifts = [];
    static double sListed = double.MaxValue;

    readonly Dictionary<PickableItem, double> mRefused = [];
    PickableItem? mGift;
    double mNextLook, mGivesUpAt, mArrivedAt;

    /// <summary>Farther ones are not worth the way.</summary>
    public float Within { get; set; } = 14;
    /// <summary>Only what has this name; none: anything.</summary>
    public string Only { get; set; } = "";

    public override void OnStart()
    {
        mGift = null;
        if (Clock.Now < mNextLook) return;
        mNextLook = Clock.Now + kLooksAgain;
        mGift = Find();
        (mGivesUpAt, mArrivedAt) = (Clock.Now + kPatience, double.MaxValue);
    }

    public override TreeStatus OnUpdate()
    {
        if (!mGift.IsAlive() || !mGift.Node.IsActive || !mGift.Pickable) return TreeStatus.Failure;
        // what he may not have, or can't reach, is no reason to stand about
        if (Vector2.Distance(Place, mGift.Node.WorldPosition) < kNear) mArrivedAt = Math.Min(mArrivedAt, Clock.Now);
        if (Clock.Now > mGivesUpAt || Clock.Now > mArrivedAt + kStands)
        {
            mRefused[mGift] = Clock.Now + kSulks;
            return TreeStatus.Failure;
        }
        GoTo(mGift.Node.WorldPosition);
        return TreeStatus.Running;
    }

    // New ones seldom appear, and all bots look all the time.
    static PickableItem[] Gifts()
    {
        if (Clock.Now < sListed + kLists && Clock.Now >= sListed) return sGifts;
        sListed = Clock.Now;
        return sGifts = Scenes.FindAll<PickableItem>(inactive: true);
    }

    PickableItem? Find()
    {
        PickableItem? best = null;
        var nearest = Within;
        foreach (var gift in Gifts())
        {
            if (!gift.IsAlive() || !gift.Node.IsActive || !gift.Pickable || (Only != "" && gift.Node.Name != Only)
                || (mRefused.TryGetValue(gift, out var until) && Clock.Now < until)) continue;
            var distance = Vector2.Distance(Place, gift.Node.WorldPosition);
            if (distance < nearest) (best, nearest) = (gift, distance);
        }
        return best;
    }
}
