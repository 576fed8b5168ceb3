using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Keeps somebody in the middle of the picture.</summary>
public class FollowCamera : Component
{
    // So quickly the picture catches up: 95 % of the way in a quarter of a second.
    const float kCatchUp = 12, kJump = 12, kShakeReach = 16;

    static readonly List<FollowCamera> sOn = [];

    bool mFollows = true, mStarted;
    Vector2 mPlace, mShift;
    float mShake, mShakeLeft, mShakeTime = 1;

    public Character? Target { get; set; }

    public void StartFollowing() => mFollows = true;

    public void StopFollowing() => mFollows = false;

    /// <summary>Shakes the picture of who is near enough.</summary>
    internal static void Shake(Vector2 at, float strength, float time)
    {
        foreach (var camera in sOn)
        {
            var near = 1 - Vector2.Distance(at, camera.mPlace) / kShakeReach;
            if (near <= 0 || strength * near < camera.mShake * camera.mShakeLeft / camera.mShakeTime) continue;
            (camera.mShake, camera.mShakeTime, camera.mShakeLeft) = (strength * near, time, time);
        }
    }

    protected override void OnEnabled()
    {
        sOn.Add(this);
        (mPlace, mShift) = (Node.WorldPosition, Vector2.Zero);
    }

    protected override void OnDisabled() => sOn.Remove(this);

    protected override void OnLateFrame()
    {
        // somebody else moved the camera, as a pan does
        if (Node.WorldPosition != mPlace + mShift) mPlace = Node.WorldPosition - mShift;
        if (mFollows && Target.IsAlive())
        {
            var wanted = Target.Node.WorldPosition + new Vector2(0, 0.8f);
            var way = wanted - mPlace;
            mPlace = !mStarted || way.Length() > kJump ? wanted : mPlace + way * (1 - MathF.Exp(-kCatchUp * Clock.Delta));
            mStarted = true;
        }
        mShift = Vector2.Zero;
        if (mShakeLeft > 0)
        {
            mShakeLeft -= Clock.Delta;
            var strength = mShake * MathF.Max(0, mShakeLeft / mShakeTime);
            mShift = new Vector2((float)Math.Sin(Clock.Now * 71), (float)Math.Sin(Clock.Now * 97 + 1)) * strength;
        }
        Node.WorldPosition = mPlace + mShift;
    }
}
