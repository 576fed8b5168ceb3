using System.Numerics;

namespace Engine;

/// <summary>Calculates the position and rotation of every bone of a figure from its pose.</summary>
sealed class Rig(SkeletonData data)
{
    const float kRadiansPerDegree = MathF.PI / 180, kDegreesPerRadian = 180 / MathF.PI;

    readonly Matrix3x2[] mTurns = new Matrix3x2[data.Bones.Length]; // like mFull, but without the bone's own scale, which stiff children don't inherit
    readonly Matrix3x2[] mFull = new Matrix3x2[data.Bones.Length];

    /// <summary>Matrix from a bone's coordinates to those of the figure.</summary>
    internal ref readonly Matrix3x2 this[int bone] => ref mFull[bone];

    /// <summary>Computes all matrices. For aims, paths and reaches, also changes the bones in the pose.</summary>
    internal void Solve(Pose pose, Outfit? outfit, ReadOnlySpan<float?> aims, ReadOnlySpan<PathConstraint> paths)
    {
        for (int i = 0; i < aims.Length; i++)
            if (aims[i] is { } angle) Aim(pose, outfit, data.Aims[i], angle);
        ComputeMatrices(pose, outfit);
        foreach (var path in paths) Lay(pose, outfit, path);
        bool reached = false;
        for (int i = 0; i < data.Reaches.Length; i++)
        {
            if (pose.Reaches[i] <= 0) continue;
            Reach(pose, outfit, data.Reaches[i], pose.Reaches[i]);
            reached = true;
        }
        if (reached) ComputeMatrices(pose, outfit);
    }

    /// <summary>Rotates some bones by a share of the angle, then one bone until another points in the direction of the aim.</summary>
    void Aim(Pose pose, Outfit? outfit, SkeletonData.AimData aim, float angle)
    {
        foreach (var (bone, share) in aim.Share) pose.Bones[bone * Pose.kNumbers + Pose.kTurn] += angle * share;
        ComputeMatrices(pose, outfit);
        float currentAngle = AngleOf(mTurns[aim.PointingBone]);
        pose.Bones[aim.RotatedBone * Pose.kNumbers + Pose.kTurn] += angle - currentAngle;
    }

    /// <summary>Places bones along the line of a path constraint.</summary>
    void Lay(Pose pose, Outfit? outfit, PathConstraint path)
    {
        if (path is { RotateMix: 0, TranslateMix: 0 }) return;
        var line = new PathLine([.. path.Data.Through.Select(bone => mFull[bone].Translation)]);
        float at = path.Position * line.Length;
        foreach (int bone in path.Data.Bones)
        {
            var (place, direction) = line.At(at);
            at += path.Spacing;
            int parent = data.Bones[bone].Parent;
            var above = parent < 0 ? Matrix3x2.Identity : mFull[parent];
            if (!Matrix3x2.Invert(above, out var toParent)) continue;
            // The pose moves a bone in the coordinates of its parent.
            var target = Vector2.Transform(place, toParent);
            var current = Vector2.Transform(mFull[bone].Translation, toParent);
            var step = (target - current) * path.TranslateMix;
            var numbers = pose.Bones.AsSpan(bone * Pose.kNumbers, Pose.kNumbers);
            numbers[Pose.kX] += step.X;
            numbers[Pose.kY] += step.Y;
            float angle = MathF.Atan2(direction.Y, direction.X) * kDegreesPerRadian;
            numbers[Pose.kTurn] += ShortestTurn(angle - AngleOf(mTurns[bone])) * path.RotateMix;
            // The next bone may be a child of this one.
            ComputeMatrices(pose, outfit);
        }
    }

    /// <summary>Rotates and stretches a bone so that its end comes to its target: a leg to the shoe, the far arm to the gun.</summary>
    void Reach(Pose pose, Outfit? outfit, SkeletonData.ReachData reach, float mix)
    {
        var bone = data.Bones[reach.Bone];
        // The axes in which the bone's angle is measured, with their origin at the bone.
        var axes = AxesAbove(bone);
        axes.Translation = mFull[reach.Bone].Translation;
        if (!Matrix3x2.Invert(axes, out var toAxes)) return;
        // A bone lies along its own y axis, which is turned towards the target and stretched.
        var target = Vector2.Transform(mFull[reach.Target].Translation, toAxes);
        var numbers = pose.Bones.AsSpan(reach.Bone * Pose.kNumbers, Pose.kNumbers);
        float restAngle = outfit?.PlaceOf(reach.Bone)?.Angle ?? bone.Angle;
        float angle = MathF.Atan2(-target.X, target.Y) * kDegreesPerRadian;
        numbers[Pose.kTurn] += ShortestTurn(angle - restAngle - numbers[Pose.kTurn]) * mix;
        float stretch = Math.Min(target.Length() / reach.Length, reach.Max);
        numbers[Pose.kScaleY] += (stretch - numbers[Pose.kScaleY]) * mix;
        if (reach.Hand < 0) return;
        // The hand takes over the angle of the target. The arm has just rotated the hand, so the hand's own angle is computed anew first.
        ComputeMatrices(pose, outfit);
        pose.Bones[reach.Hand * Pose.kNumbers + Pose.kTurn] += ShortestTurn(AngleOf(mTurns[reach.Target]) - AngleOf(mTurns[reach.Hand])) * mix;
    }

    void ComputeMatrices(Pose pose, Outfit? outfit)
    {
        for (int i = 0; i < data.Bones.Length; i++)
        {
            var bone = data.Bones[i];
            var add = pose.Bones.AsSpan(i * Pose.kNumbers, Pose.kNumbers);
            float x = bone.X;
            float y = bone.Y;
            float angle = bone.Angle;
            if (outfit?.PlaceOf(i) is { } place)
            {
                x = place.X;
                y = place.Y;
                angle = place.Angle ?? angle;
            }
            var placeInParent = new Vector2(x + add[Pose.kX], y + add[Pose.kY]);
            var at = bone.Parent < 0 ? placeInParent : Vector2.Transform(placeInParent, mFull[bone.Parent]);
            var above = AxesAbove(bone);
            var (sin, cos) = MathF.SinCos((angle + add[Pose.kTurn]) * kRadiansPerDegree);
            // The bone's rotation, multiplied with its parent's matrix.
            var turn = new Matrix3x2(
                cos * above.M11 + sin * above.M21, cos * above.M12 + sin * above.M22,
                cos * above.M21 - sin * above.M11, cos * above.M22 - sin * above.M12, at.X, at.Y);
            float wide = add[Pose.kScaleX], high = add[Pose.kScaleY];
            mTurns[i] = turn;
            mFull[i] = new(turn.M11 * wide, turn.M12 * wide, turn.M21 * high, turn.M22 * high, at.X, at.Y);
        }
    }

    /// <summary>The matrix of a bone's parent, without the parent's own scale if the bone is stiff.</summary>
    Matrix3x2 AxesAbove(SkeletonData.BoneData bone)
    {
        if (bone.Parent < 0) return Matrix3x2.Identity;
        return bone.Stiff ? mTurns[bone.Parent] : mFull[bone.Parent];
    }

    static float AngleOf(in Matrix3x2 turn) => MathF.Atan2(turn.M12, turn.M11) * kDegreesPerRadian;

    static float ShortestTurn(float degrees) => MathF.IEEERemainder(degrees, 360);
}
