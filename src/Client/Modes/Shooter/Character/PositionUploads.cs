using Protocol.Rooms;

namespace Client;

/// <summary>Tells the room where a figure stands and aims, as far as that has changed.</summary>
sealed class PositionUploads(PWInputController controls)
{
    static GameManager Game => GameManager.GetInstance();

    public List<Comp> Fetch()
    {
        if (!controls.IsInitialised || Actor is not { } actor || actor.IsSpectator() || !(actor.IsMe() || actor.IsBot())) return [];
        var at = controls.Node.WorldPosition;
        var velocity = controls.Walking.Velocity;
        var aim = controls.GetCurrentAim();
        return actor.GetChangedComps(
            new Comp
            {
                Type = Types.CAPTURE_THE_FLAG_PLAYER_POSITION,
                Id = actor.Id,
                Data = new PWPlayerPosition
                {
                    x = Thousandths.From(at.X),
                    y = Thousandths.From(at.Y),
                    ifr = controls.Facing.FacesRight,
                    playerSpeed = Thousandths.From(velocity.Length()),
                },
            },
            Vector("wt", controls.Weapon.myWeapon?.Scale ?? Vector2.One),
            Vector("wa", aim),
            Vector("td", controls.targetDirection?.Direction ?? Vector2.Zero),
            Vector("o", controls.Facing.Direction),
            Vector("s", velocity));
    }

    /// <summary>A bot's owner speaks for him.</summary>
    public void SendForBot()
    {
        if (Fetch() is not { Count: > 0 } changed || Actor?.Index is not { } number) return;
        var inline = new InlineActor();
        foreach (Comp comp in changed)
            if (comp.Index is { } index) inline.Comps[index] = comp;
        if (inline.Comps.Count == 0) return;
        var diff = new InlineDiffState();
        diff.Actors[number] = inline;
        Game.SFS.UpdateActorCompsInline(diff);
    }

    Actor? Actor => Game.GameData.State.GetActorPlayer(controls.playerID);

    static Comp Vector(string id, Vector2 value) => new() { Type = Types.VECT2, Id = id, Data = new SFSVect2(value) };
}
