using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Keeps a character in the middle of the view.</summary>
public class FollowCamera : Component
{
    // With this rate the camera makes up 95 % of its lag in a quarter of a second.
    const float kCatchUpRate = 12;
    /// <summary>Distance in units from which the camera jumps to its target instead of following it smoothly.</summary>
    const float kJumpDistance = 12;
    /// <summary>Distance in units up to which a shake reaches a camera.</summary>
    const float kShakeReach = 16;
    /// <summary>Height in units above the target's feet at which the camera looks.</summary>
    const float kViewHeight = 0.8f;

    static readonly List<FollowCamera> sEnabled = [];

    bool mFollows = true, mStarted;
    Vector2 mPlace, mShakeOffset;
    float mShakeStrength, mShakeLeft;
    /// <summary>Length of the last shake in seconds. Not 0 before the first one, since the time left is divided by it.</summary>
    float mShakeTime = 1;

    public Character? Target { get; set; }

    public void StartFollowing() => mFollows = true;

    public void StopFollowing() => mFollows = false;

    /// <summary>Shakes the cameras that are near enough. Nearer ones shake more. A camera that already shakes more strongly is left alone.</summary>
    internal static void Shake(Vector2 at, float strength, float time)
    {
        foreach (var camera in sEnabled)
        {
            var nearness = 1 - Vector2.Distance(at, camera.mPlace) / kShakeReach;
            var currentStrength = camera.mShakeStrength * camera.mShakeLeft / camera.mShakeTime;
            if (nearness <= 0 || strength * nearness < currentStrength) continue;
            camera.mShakeStrength = strength * nearness;
            camera.mShakeTime = time;
            camera.mShakeLeft = time;
        }
    }

    protected override void OnEnabled()
    {
        sEnabled.Add(this);
        mPlace = Node.WorldPosition;
        mShakeOffset = Vector2.Zero;
    }

    protected override void OnDisabled() => sEnabled.Remove(this);

    protected override void OnLateFrame()
    {
        // Something else may have moved the camera, for example a pan.
        if (Node.WorldPosition != mPlace + mShakeOffset) mPlace = Node.WorldPosition - mShakeOffset;
        if (mFollows && Target.IsAlive())
        {
            var wanted = Target.Node.WorldPosition + new Vector2(0, kViewHeight);
            var way = wanted - mPlace;
            var jumps = !mStarted || way.Length() > kJumpDistance;
            mPlace = jumps ? wanted : mPlace + way * (1 - MathF.Exp(-kCatchUpRate * Clock.Delta));
            mStarted = true;
        }
        mShakeOffset = Vector2.Zero;
        if (mShakeLeft > 0)
        {
            mShakeLeft -= Clock.Delta;
            var strength = mShakeStrength * MathF.Max(0, mShakeLeft / mShakeTime);
            // The camera shakes at different speeds sideways and up, so that it doesn't move along a line.
            mShakeOffset = new Vector2((float)Math.Sin(Clock.Now * 71), (float)Math.Sin(Clock.Now * 97 + 1)) * strength;
        }
        Node.WorldPosition = mPlace + mShakeOffset;
    }
}
