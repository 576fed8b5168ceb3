namespace Client;

/// <summary>Shows which toy the player should hit: with a mouse icon next to it, or with the trail while it is outside the screen.</summary>
public sealed class ToyGuide : Component
{
    /// <summary>In units of the world: half the width and height of a toy's ring, the space above its health bar, and the distance of the mouse icon.</summary>
    const float kHalfRingWidth = 1.2f, kHalfRingHeight = kHalfRingWidth / 2, kSpaceAboveBar = 0.3f, kMouseDistance = 2.1f;

    /// <summary>Lowest position of the mouse icon's centre, in units of the canvas. There the icon is just above the weapon bar.</summary>
    const float kWeaponBarHeight = 190;

    [Field] TargetTrail mTrail = null!;
    [Field] Node mMouse = null!;

    Toy? mTarget;

    /// <summary>Goal of the trail if this component has set it; otherwise null.</summary>
    Vector2? mLedTo;

    protected override void OnLateFrame()
    {
        if (PWTutorialGameManager.Instance is not { } lesson || lesson.mainPlayer is not { } me) return;
        if (Camera.Main is not { } camera) return;
        if (mTarget is null || !IsUp(mTarget) || !IsSeen(mTarget, camera)) mTarget = FindNext(me.Node.WorldPosition, camera);
        bool isSeen = mTarget is not null && IsSeen(mTarget, camera);
        // While the toys are protected, the player has something else to do than to look for them.
        bool canBeHurt = !lesson.Toys.IsSkipDamageByInternal;
        bool needsTrail = mTarget is not null && !isSeen && canBeHurt;
        // Hides the icon by its scale, since the tutorial uses Active to show the icon only in the steps in which the player shoots.
        mMouse.Scale = isSeen ? Vector2.One : Vector2.Zero;
        if (isSeen) PlaceMouse(mTarget!, me.Node.WorldPosition, camera);
        if (!needsTrail) StopLeading();
        // If the tutorial itself already shows a trail, that one stays.
        else if (mTrail.Goal is null) LeadTo(mTarget!, me.Node);
    }

    static bool IsUp(Toy toy) => toy.IsAlive() && toy.Node.IsActive && toy.Health.Current > 0;

    /// <summary>The nearest toy on screen, or the nearest one outside if there is none.</summary>
    static Toy? FindNext(Vector2 me, Camera camera) => Toy.All.Where(IsUp)
        .OrderByDescending(toy => IsSeen(toy, camera)).ThenBy(toy => Vector2.Distance(toy.Node.WorldPosition, me)).FirstOrDefault();

    /// <summary>Whether a toy is completely on screen, from its ring to its health bar.</summary>
    static bool IsSeen(Toy toy, Camera camera)
    {
        var feet = toy.Node.WorldPosition;
        float top = toy.Health.Bar!.Node.WorldPosition.Y + kSpaceAboveBar;
        var lowerLeft = new Vector2(feet.X - kHalfRingWidth, feet.Y - kHalfRingHeight);
        var upperRight = new Vector2(feet.X + kHalfRingWidth, top);
        return camera.View.Contains(lowerLeft) && camera.View.Contains(upperRight);
    }

    /// <summary>Places the mouse icon next to the toy, on the player's side.</summary>
    void PlaceMouse(Toy toy, Vector2 me, Camera camera)
    {
        bool isPlayerLeft = me.X < toy.Node.WorldPosition.X;
        var beside = new Vector2(isPlayerLeft ? -kMouseDistance : kMouseDistance, 0);
        var place = camera.ToScreen(toy.Middle + beside);
        mMouse.WorldPosition = place with { Y = MathF.Max(place.Y, kWeaponBarHeight) };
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
