namespace Client;

/// <summary>Shows whom a lesson tells me to hit: the mouse hangs beside him, and while he stands outside the picture the trail leads there.</summary>
public sealed class ToyGuide : Component
{
    /// <summary>Units of the world: half of a toy's ring, the air above its bar, and how far beside its middle the mouse hangs.</summary>
    const float kHalfWidth = 1.2f, kAboveBar = 0.3f, kBeside = 2.1f;

    /// <summary>Units of the canvas that belong to the bar of weapons.</summary>
    const float kArms = 190;

    [Field] TargetTrail mTrail = null!;
    [Field] Node mMouse = null!;

    Toy? mNext;

    /// <summary>Where the trail leads for my sake; elsewhere it is a lesson's own.</summary>
    Vector2? mLedTo;

    protected override void OnLateFrame()
    {
        if (PWTutorialGameManager.Instance is not { mainPlayer: { } me } lesson || Camera.Main is not { } camera) return;
        if (mNext is null || !IsUp(mNext) || !IsSeen(mNext, camera)) mNext = FindNext(me.Node.WorldPosition, camera);
        bool isSeen = mNext is not null && IsSeen(mNext, camera), isLost = mNext is not null && !isSeen && !lesson.Toys.IsSkipDamageByInternal;
        mMouse.Scale = isSeen ? Vector2.One : Vector2.Zero;
        if (isSeen) HangMouse(mNext!, me.Node.WorldPosition, camera);
        if (isLost && mTrail.Goal is null) LeadTo(mNext!, me.Node);
        else if (!isLost) StopLeading();
    }

    static bool IsUp(Toy toy) => toy.IsAlive() && toy.Node.IsActive && toy.Health.Current > 0;

    /// <summary>Who can be seen goes before who is near.</summary>
    static Toy? FindNext(Vector2 me, Camera camera) => Toy.All.Where(IsUp)
        .OrderByDescending(toy => IsSeen(toy, camera)).ThenBy(toy => Vector2.Distance(toy.Node.WorldPosition, me)).FirstOrDefault();

    /// <summary>From his ring to his bar.</summary>
    static bool IsSeen(Toy toy, Camera camera)
    {
        var feet = toy.Node.WorldPosition;
        float top = toy.Health.Bar!.Node.WorldPosition.Y + kAboveBar;
        return camera.View.Contains(new(feet.X - kHalfWidth, feet.Y - kHalfWidth / 2)) && camera.View.Contains(new(feet.X + kHalfWidth, top));
    }

    /// <summary>On the side from which I shoot.</summary>
    void HangMouse(Toy toy, Vector2 me, Camera camera)
    {
        var beside = new Vector2(me.X < toy.Node.WorldPosition.X ? -kBeside : kBeside, 0);
        var place = camera.ToScreen(toy.Middle + beside);
        mMouse.WorldPosition = place with { Y = MathF.Max(place.Y, kArms) };
    }

    void LeadTo(Toy toy, Node me)
    {
        mTrail.Lead(me, toy.Node, isWay: true);
        mLedTo = mTrail.Goal;
    }

    void StopLeading()
    {
        if (mLedTo is not null && mTrail.Goal == mLedTo) mTrail.Stop();
        mLedTo = null;
    }
}
