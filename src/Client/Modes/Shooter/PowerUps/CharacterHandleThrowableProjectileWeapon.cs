/*
 * Aims, throws and shows grenades. A throw is passed around as an input vector, the offset from
 * the character divided by the farthest distance, so that the stick, the room and the flight share
 * one scale. The aim events and ThrowAtPointer end in ThrowOnPoint, which limits the distance,
 * tells the room and starts Fly. A throw reported by the room goes through Replay into the same
 * Fly, but without a thrower, so it reports no hit.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Lobs grenades: the one who threw it tells the room where it went off.</summary>
public sealed class CharacterHandleThrowableProjectileWeapon : Ability
{
    const float kMinimum = 1.5f, kFarthest = 8, kFlight = 0.8f, kHeight = 2.6f, kBlast = 3;

    [Field] Template mGrenade = null!;
    [Field] Template mMark = null!;
    [Field] Template mBurst = null!;

    PWInputController mControls = null!;
    Node? mPreview;

    static GameManager Game => GameManager.GetInstance();

    public float Blast => kBlast;

    /// <summary>Strictly between the shortest and the farthest throw.</summary>
    public bool CanThrowOnPoint(Vector2 point) => Vector2.Distance(point, Character.Node.WorldPosition) is > kMinimum and < kFarthest;
    /// <summary>
    /// Unlike CanThrowOnPoint, this accepts both limits, which are the distances that ThrowOnPoint
    /// clamps to.
    /// </summary>
    public bool IsInRange(Vector2 point) => Vector2.Distance(point, Character.Node.WorldPosition) is >= kMinimum and <= kFarthest;

    public void ThrowAtPointer()
    {
        var at = Character.Node.WorldPosition;
        var aim = mControls.Character.Input?.SecondaryMovement ?? Vector2.Zero;
        // A deflected stick wins over the pointer. With neither stick nor camera, the point is the
        // character's own position, and ThrowOnPoint then uses the facing direction.
        ThrowOnPoint(aim != Vector2.Zero || Camera.Main is not { } camera ? at + aim * kFarthest : camera.ToWorld(Pointer.Main.Position));
    }

    public void ThrowOnPoint(Vector2 point)
    {
        if (!AbilityAuthorized || (mControls.Player is null && !mControls.IsOffline)) return;
        var way = point - Character.Node.WorldPosition;
        // Normalising a zero vector would give NaN, so a throw at the character's own feet goes
        // where it faces.
        if (way == Vector2.Zero) way = mControls.Facing.Direction;
        // Moves the point into range instead of refusing it: 12 away becomes 8, an input of length
        // 1; 0.5 away becomes 1.5, an input of length 0.1875.
        way = Vector2.Normalize(way) * Math.Clamp(way.Length(), kMinimum, kFarthest);
        var input = way / kFarthest;
        if (mControls.Player is { } player) Game.SFS.SendThrowGrenadeAction(input, player.IsBot() ? player.Id : null);
        Run(Fly(input, mControls.Player));
    }

    /// <summary>How the throwing stick must stand to reach a point.</summary>
    public Vector2 InputFor(Vector2 point)
    {
        // A point 4 away gives a length of 0.5, and one beyond the farthest throw gives 1. Short
        // throws are not lengthened here; ThrowOnPoint does that.
        var way = (point - Character.Node.WorldPosition) / kFarthest;
        return way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
    }

    public override void Initialization()
    {
        if (Character.Input is not { } input) return;
        input.AimInput += ShowWhere;
        input.AimReleased += ThrowWhere;
    }

    /// <summary>Somebody else's throw, only to be seen.</summary>
    public void Replay(Vector2 input) => Run(Fly(input, null));

    protected override void OnCreated()
    {
        mControls = Character.Node.Get<PWInputController>()!;
        Game.RaiseEvent += OnGameEvent;
    }

    protected override void OnDestroyed()
    {
        Game.RaiseEvent -= OnGameEvent;
        // The input may be destroyed before this ability, and then there is nothing to unsubscribe
        // from.
        if (!Character.Input.IsAlive()) return;
        Character.Input.AimInput -= ShowWhere;
        Character.Input.AimReleased -= ThrowWhere;
    }

    void ShowWhere(Vector2 input)
    {
        // One mark is reused while aiming. ThrowWhere destroys it but keeps the reference, hence
        // the check for being alive rather than for null.
        if (!mPreview.IsAlive()) mPreview = mMark.Make();
        mPreview.WorldPosition = Character.Node.WorldPosition + input * kFarthest;
    }

    void ThrowWhere(Vector2 input)
    {
        mPreview?.Destroy();
        ThrowOnPoint(Character.Node.WorldPosition + input * kFarthest);
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        // Pos holds the throwing input, not a place in the world: Fly multiplies it by the
        // farthest distance.
        if (told is GrenadeThrowEvent { GrenadeThrow: { } thrown } && thrown.PlayerId == Character.PlayerId) Replay(thrown.Pos);
    }

    /// <param name="thrower">Who answers for what it hits; null for a replay.</param>
    IEnumerator Fly(Vector2 input, Actor? thrower)
    {
        // Start and target are fixed now, so walking on during the flight does not bend the throw.
        var from = Character.Node.WorldPosition;
        var to = from + input * kFarthest;
        mControls.Avatar.Play(1, "bomb_throw", false);
        if (mControls.mainPlayer) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Grenade_Throw");
        var mark = mMark.Make();
        mark.WorldPosition = to;
        var grenade = mGrenade.Make();
        grenade.WorldPosition = from;
        var look = grenade.Children[0];
        for (float age = 0; age < kFlight; age += Clock.Delta)
        {
            float share = age / kFlight;
            grenade.WorldPosition = Vector2.Lerp(from, to, share);
            // Only the picture rises, while the grenade's node moves straight along the ground.
            // The height starts at 1, is 3.1 halfway (1 + 2.6 - 0.5) and ends at 0.
            look.Position = new(0, 1 + kHeight * 4 * share * (1 - share) - share);
            look.Angle = -720 * share;
            yield return null;
        }
        grenade.Destroy();
        mark.Destroy();
        mBurst.Make().WorldPosition = to;
        // Offline, the blast is worked out here. In a room, only the client that threw reports the
        // hit, so replays don't report it again.
        if (mControls.IsOffline) OfflineBlast.Hurt(mControls, to, kBlast);
        else if (thrower is not null) Game.SFS.SendThrowGrenadeHitAction(to, kBlast, thrower.IsBot() ? thrower.Id : null);
    }
}
