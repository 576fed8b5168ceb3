using Protocol.Rooms;

namespace Client;

/// <summary>Moves the character of another client smoothly from one uploaded position to the next.</summary>
sealed class RemoteMovement(PWInputController controls)
{
    /// <summary>Seconds by which the character lags behind its estimated position, about the time between two uploads.</summary>
    const float kDelay = 0.1f;
    /// <summary>Positions, speeds and directions are sent as whole thousandths.</summary>
    const float kThousandths = 1000;
    const float kMaxPrediction = 0.25f, kTeleportDistance = 8, kMinSpeed = 0.05f;

    Vector2 targetPos, movementVector;
    float movementSpeed, mPositionAge;
    bool mHasPosition;

    /// <summary>Reads the player's position, movement and aim from the room.</summary>
    public void UpdatePlayerPosition(Actor player)
    {
        if (player.PWPosition() is not { } position) return;
        var place = new Vector2(position.x, position.y) / kThousandths;
        bool isActive = player.IsActive() && !controls.Weapon.IsUnattended;
        var velocity = isActive ? Vector(Ids.TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT) : Vector2.Zero;
        bool isNew = !mHasPosition || place != targetPos || velocity != movementVector;
        if (isNew) mPositionAge = 0;
        targetPos = place;
        movementVector = velocity;
        movementSpeed = position.playerSpeed / kThousandths;
        mHasPosition = true;
        if (!isActive) return;
        controls.Facing.FacesRight = position.ifr;
        controls.Facing.Direction = Vector(Ids.ORIENTATION2D);
        // During a burst, the weapon keeps the direction that came with the shot.
        if (controls.Weapon is { Aim: { } aim, Gun.State: not (WeaponState.Start or WeaponState.DelayBeforeUse or WeaponState.Use) })
        {
            aim.CurrentAim = Vector(Ids.CURRENT_AIM);
            aim.Recompute();
        }

        Vector2 Vector(string id)
        {
            var vector = player.Vect2(id);
            return new Vector2(vector.x, vector.y) / kThousandths;
        }
    }

    /// <summary>Moves the character towards its estimated position. The farther it is behind, the faster it moves.</summary>
    public void SyncPlayerPosition()
    {
        if (!mHasPosition) return;
        mPositionAge += Clock.Step;
        var settings = GameSettingsManager.ConfigDetails;
        float near = settings.MovementThresholdForLagCompensation;
        // Distance beyond `near` at which the character moves twice as fast as usual. If it is 0, the character is moved at once instead.
        float doublingDistance = settings.LocalDistanceThresholdForLagCompensation;
        var estimatedPosition = targetPos + movementVector * MathF.Min(mPositionAge, kMaxPrediction);
        var offset = estimatedPosition - controls.Node.WorldPosition;
        float distanceLag = offset.Length();
        bool cannotCatchUp = doublingDistance <= 0 && distanceLag > near;
        if (cannotCatchUp || distanceLag > kTeleportDistance)
        {
            Place(targetPos);
            return;
        }
        float lagFactor = 1;
        if (distanceLag > near) lagFactor += (distanceLag - near) / doublingDistance;
        // A player who has stopped must still reach the last position.
        float usualSpeed = MathF.Max(movementSpeed, controls.Walking.Speed);
        float adjustedSpeed = MathF.Min(distanceLag / kDelay, usualSpeed * lagFactor);
        var velocity = adjustedSpeed < kMinSpeed ? Vector2.Zero : offset / distanceLag * adjustedSpeed;
        controls.Walking.Velocity = velocity;
        controls.Walking.ShowSteps(velocity);
    }

    /// <summary>Moves the character to a position at once.</summary>
    public void Place(Vector2 place)
    {
        targetPos = place;
        movementVector = Vector2.Zero;
        mPositionAge = 0;
        controls.Walking.Velocity = Vector2.Zero;
        controls.Node.WorldPosition = place;
    }
}
