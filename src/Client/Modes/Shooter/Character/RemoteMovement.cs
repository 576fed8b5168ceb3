using Protocol.Rooms;

namespace Client;

/// <summary>Moves the figure of somebody else smoothly between the few places that his client tells.</summary>
sealed class RemoteMovement(PWInputController controls)
{
    /// <summary>He stays this far behind where he is thought to be: the time between two messages.</summary>
    const float kDelay = 0.1f;
    const float kForesees = 0.25f, kJumps = 8;

    Vector2 targetPos, movementVector;
    float movementSpeed, mAge;
    bool mKnows;

    /// <summary>Reads what the room knows of him now.</summary>
    public void UpdatePlayerPosition(Actor player)
    {
        if (player.PWPosition() is not { } told) return;
        var place = new Vector2(told.x, told.y) / 1000;
        bool isThere = player.IsActive() && !controls.Weapon.IsLeftAlone;
        var velocity = isThere ? Vector(Ids.TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT) : Vector2.Zero;
        if (!mKnows || place != targetPos || velocity != movementVector) mAge = 0;
        targetPos = place;
        movementVector = velocity;
        movementSpeed = told.playerSpeed / 1000f;
        mKnows = true;
        if (!isThere) return;
        (controls.Facing.FacesRight, controls.Facing.Direction) = (told.ifr, Vector(Ids.ORIENTATION2D));
        // in the middle of a burst the gun stays where the shot said
        if (controls.Weapon is { Aim: { } aim, Gun.State: not (WeaponState.Start or WeaponState.DelayBeforeUse or WeaponState.Use) })
        {
            aim.CurrentAim = Vector(Ids.CURRENT_AIM);
            aim.Recompute();
        }

        Vector2 Vector(string id) => player.Vect2(id) is var v ? new Vector2(v.x, v.y) / 1000 : default;
    }

    /// <summary>The farther he is behind, the faster he runs back into step.</summary>
    public void SyncPlayerPosition()
    {
        if (!mKnows) return;
        mAge += Clock.Step;
        var settings = GameSettingsManager.ConfigDetails;
        float near = settings.MovementThresholdForLagCompensation, doubles = settings.LocalDistanceThresholdForLagCompensation;
        var way = targetPos + movementVector * MathF.Min(mAge, kForesees) - controls.Node.WorldPosition;
        float distanceLag = way.Length();
        if (distanceLag > kJumps || (doubles <= 0 && distanceLag > near))
        {
            Place(targetPos);
            return;
        }
        float lagFactor = distanceLag > near ? (distanceLag - near) / doubles + 1 : 1;
        // who has stopped meanwhile still has to arrive
        float adjustedSpeed = MathF.Min(distanceLag / kDelay, MathF.Max(movementSpeed, controls.Walking.Speed) * lagFactor);
        var velocity = adjustedSpeed < 0.05f ? Vector2.Zero : way / distanceLag * adjustedSpeed;
        controls.Walking.Velocity = velocity;
        controls.Walking.ShowSteps(velocity);
    }

    /// <summary>Puts him there at once.</summary>
    public void Place(Vector2 place)
    {
        targetPos = place;
        movementVector = Vector2.Zero;
        mAge = 0;
        controls.Walking.Velocity = Vector2.Zero;
        controls.Node.WorldPosition = place;
    }
}
