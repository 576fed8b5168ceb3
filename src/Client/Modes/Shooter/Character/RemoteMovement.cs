using Protocol.Rooms;

namespace Client;

/// <summary>Moves the figure of somebody else smoothly between the few places that his client tells.</summary>
sealed class RemoteMovement(PWInputController controls)
{
    // A tenth of a second behind: the time between two messages.
    const float kDelay = 0.1f, kForesees = 0.25f, kJumps = 8, kMostTimesSpeed = 2.2f;

    Vector2 targetPos, movementVector;
    float movementSpeed, mAge;
    bool mKnows;

    /// <summary>Reads what the room knows of him now.</summary>
    public void UpdatePlayerPosition(Actor player)
    {
        if (player.IsActorDisconnected() is { isDisconnected: true } || player.PWPosition() is not { } told) return;
        var place = new Vector2(told.x, told.y) / 1000;
        var velocity = Vector("s");
        if (!mKnows || place != targetPos || velocity != movementVector) mAge = 0;
        (targetPos, movementVector, movementSpeed, mKnows) = (place, velocity, told.playerSpeed / 1000f, true);

        var facing = controls.Facing;
        (facing.FacesRight, facing.Direction) = (told.ifr, Vector("o"));
        if (controls.Weapon.Aim is { } aim && !controls.Weapon.IsWeaponUse())
        {
            aim.CurrentAim = Vector("wa");
            aim.Recompute();
        }
        Vector2 Vector(string id) => player.Vect2(id) is var v ? new Vector2(v.x, v.y) / 1000 : default;
    }

    public void SyncPlayerPosition()
    {
        if (!mKnows) return;
        mAge += Clock.Step;
        var at = controls.Node.WorldPosition;
        var way = targetPos + movementVector * MathF.Min(mAge, kForesees) - at;
        if (way.Length() > kJumps)
        {
            Place(targetPos);
            return;
        }
        var velocity = way / kDelay;
        // after a silence he runs back into step, he does not fly
        float most = MathF.Max(movementSpeed, controls.Walking.Speed) * kMostTimesSpeed;
        if (velocity.Length() > most) velocity *= most / velocity.Length();
        if (velocity.Length() < 0.05f) velocity = Vector2.Zero;
        controls.Walking.Velocity = velocity;
        controls.Character.Animator?.Set("Speed", velocity.Length());
        controls.Character.Animator?.Set("Pace", Pace(velocity));
    }

    /// <summary>Puts him there at once.</summary>
    public void Place(Vector2 place)
    {
        (targetPos, movementVector, mAge) = (place, Vector2.Zero, 0);
        controls.Walking.Velocity = Vector2.Zero;
        controls.Node.WorldPosition = place;
    }

    float Pace(Vector2 velocity)
    {
        float speed = velocity.Length();
        bool backwards = velocity.X * (controls.Facing.FacesRight ? 1 : -1) < -0.3f * speed;
        return speed < 0.1f ? 1 : Math.Clamp(speed / 5, 0.5f, 1.6f) * (backwards ? -1 : 1);
    }
}
