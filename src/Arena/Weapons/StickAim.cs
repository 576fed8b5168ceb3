using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Helps to aim with a joystick: bends the aim to a character that it nearly hits, and turns the weapon smoothly.</summary>
sealed class StickAim
{
    static readonly Collider[] sFound = new Collider[32];
    static readonly Layers sWalls = Layers.Of("World");

    float mTurnSpeed;
    bool mIsAiming;

    /// <summary>Makes the weapon turn at once when the player next begins to aim.</summary>
    public void LetGo()
    {
        mIsAiming = false;
        mTurnSpeed = 0;
    }

    /// <summary>Returns the direction to the character that the aim nearly hits, or the aim itself if aim assist finds none.</summary>
    public static Vector2 Bend(Vector2 aim, Weapon weapon, WeaponHandler hand)
    {
        if (!hand.AimAssist || aim == Vector2.Zero || aim.Length() < hand.AssistMinSensitivity) return aim;
        var feet = hand.Character.Node.WorldPosition;
        var aimDirection = Vector2.Normalize(aim);
        // The smaller the angle between two directions, the greater its cosine.
        var greatestCosine = MathF.Cos(hand.AssistAngle * MathF.PI / 180);
        var bentAim = aim;
        foreach (var found in Physics.Find(feet, weapon.Range, sFound, weapon.HitLayers))
        {
            if (found.Node.GetAbove<Character>() is not { IsHidden: false } who || who == hand.Character) continue;
            var way = who.Node.WorldPosition - feet;
            var cosine = Vector2.Dot(Vector2.Normalize(way), aimDirection);
            if (cosine > greatestCosine && Physics.Ray(feet, way, sWalls) is null)
            {
                greatestCosine = cosine;
                bentAim = Vector2.Normalize(way);
            }
        }
        return bentAim;
    }

    /// <summary>Accelerates the weapon's turn for this frame. Returns the new turning speed in degrees per second; 0 to turn at once.</summary>
    /// <param name="isThere">True if the weapon points in the wanted direction already, so that the next turn starts slowly.</param>
    public float Accelerate(WeaponHandler hand, bool isThere)
    {
        if (!mIsAiming)
        {
            // The player has just begun to aim.
            mIsAiming = true;
            return 0;
        }
        var maxSpeed = hand.AimRotationSpeed * hand.AimSensitivity;
        if (hand.AimAcceleration <= 0) return maxSpeed;
        if (isThere) mTurnSpeed = 0;
        mTurnSpeed = MathF.Min(maxSpeed, mTurnSpeed + hand.AimAcceleration * Clock.Delta);
        return mTurnSpeed;
    }
}
