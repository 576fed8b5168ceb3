using Protocol.Rooms;

namespace Client;

/// <summary>Uploads the position and aim of a character to the room, as far as they have changed.</summary>
sealed class PositionUploads(PWInputController controls)
{
    /// <summary>The components that are uploaded. They are reused, since each character of this client uploads many times per second.</summary>
    readonly Comp mPlace = new() { Type = Types.CAPTURE_THE_FLAG_PLAYER_POSITION, Data = new PWPlayerPosition() };
    readonly Comp mGunScale = Vector(Ids.PROJECTILE_WEAPON_TRANSFORM_LOCALSCALE);
    readonly Comp mAim = Vector(Ids.CURRENT_AIM);
    readonly Comp mGunDirection = Vector(Ids.TARGET_CURRENT_DIRECTION);
    readonly Comp mFacing = Vector(Ids.ORIENTATION2D);
    readonly Comp mVelocity = Vector(Ids.TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT);
    readonly InlineActor mInline = new();
    readonly InlineDiffState mDiff = new();

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Returns the components that differ from those in the room. Empty for spectators and for players of other clients.</summary>
    public List<Comp> Fetch()
    {
        if (!controls.IsInitialised || Actor is not { } actor || actor.IsSpectator()) return [];
        if (!actor.IsMe() && !actor.IsBot()) return [];
        var at = controls.Node.WorldPosition;
        var velocity = controls.Walking.Velocity;
        mPlace.Id = actor.Id;
        var place = (PWPlayerPosition)mPlace.Data!;
        place.x = Thousandths.From(at.X);
        place.y = Thousandths.From(at.Y);
        place.ifr = controls.Facing.FacesRight;
        place.playerSpeed = Thousandths.From(velocity.Length());
        Fill(mGunScale, controls.Weapon.myWeapon?.Scale ?? Vector2.One);
        Fill(mAim, controls.GetCurrentAim());
        Fill(mGunDirection, controls.targetDirection?.Direction ?? Vector2.Zero);
        Fill(mFacing, controls.Facing.Direction);
        Fill(mVelocity, velocity);
        return actor.GetChangedComps(mPlace, mGunScale, mAim, mGunDirection, mFacing, mVelocity);
    }

    /// <summary>Uploads the data of a bot that belongs to this client.</summary>
    public void SendForBot()
    {
        var changed = Fetch();
        if (changed.Count == 0 || Actor?.Index is not { } number) return;
        mInline.Comps.Clear();
        foreach (Comp comp in changed)
            if (comp.Index is { } index) mInline.Comps[index] = comp;
        if (mInline.Comps.Count == 0) return;
        mDiff.Actors.Clear();
        mDiff.Actors[number] = mInline;
        Game.SFS.UpdateActorCompsInline(mDiff);
    }

    Actor? Actor => Game.GameData.State.GetActorPlayer(controls.playerID);

    static Comp Vector(string id) => new() { Type = Types.VECT2, Id = id, Data = new SFSVect2() };

    static void Fill(Comp comp, Vector2 vector)
    {
        var data = (SFSVect2)comp.Data!;
        data.x = Thousandths.From(vector.X);
        data.y = Thousandths.From(vector.Y);
    }
}
