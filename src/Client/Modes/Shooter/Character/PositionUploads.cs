using Protocol.Rooms;

namespace Client;

/// <summary>Tells the room where a figure stands and aims, as far as that has changed.</summary>
sealed class PositionUploads(PWInputController controls)
{
    /// <summary>What is told, filled in anew each time: every figure of this client tells it many times a second.</summary>
    readonly Comp[] mTold =
    [
        new() { Type = Types.CAPTURE_THE_FLAG_PLAYER_POSITION, Data = new PWPlayerPosition() },
        Vector("wt"), Vector("wa"), Vector("td"), Vector("o"), Vector("s"),
    ];
    readonly InlineActor mInline = new();
    readonly InlineDiffState mDiff = new();

    static GameManager Game => GameManager.GetInstance();

    public List<Comp> Fetch()
    {
        if (!controls.IsInitialised || Actor is not { } actor || actor.IsSpectator() || !(actor.IsMe() || actor.IsBot())) return [];
        var at = controls.Node.WorldPosition;
        var velocity = controls.Walking.Velocity;
        var aim = controls.GetCurrentAim();
        mTold[0].Id = actor.Id;
        var place = (PWPlayerPosition)mTold[0].Data!;
        (place.x, place.y) = (Thousandths.From(at.X), Thousandths.From(at.Y));
        (place.ifr, place.playerSpeed) = (controls.Facing.FacesRight, Thousandths.From(velocity.Length()));
        ReadOnlySpan<Vector2> vectors =
            [controls.Weapon.myWeapon?.Scale ?? Vector2.One, aim, controls.targetDirection?.Direction ?? Vector2.Zero, controls.Facing.Direction, velocity];
        for (int i = 0; i < vectors.Length; i++)
        {
            var told = (SFSVect2)mTold[i + 1].Data!;
            (told.x, told.y) = (Thousandths.From(vectors[i].X), Thousandths.From(vectors[i].Y));
        }
        return actor.GetChangedComps(mTold);
    }

    /// <summary>A bot's owner speaks for him.</summary>
    public void SendForBot()
    {
        if (Fetch() is not { Count: > 0 } changed || Actor?.Index is not { } number) return;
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
}
