using Protocol.Rooms;

namespace Client;

/// <summary>Shows a bullet and its hits, and reports the hits if this client is responsible for the shooter.</summary>
public sealed class PWBulletController : Component
{
    /// <summary>Radius of the collider of a bullet of size 1, in units. Smaller bullets have the same collider.</summary>
    const float kRadius = 0.2f;

    [Field] Image? mPicture;

    /// <summary>The node of the projectile's own <see cref="Projectile.Look"/>.</summary>
    [Field] Node? mLook;
    [Field] CircleCollider mOutline = null!;

    Projectile bulletProjectile = null!;
    DamageOnTouch damageOnTouch = null!;
    AreaDamageType areaDamageType;
    bool isDamageAreaActionSent;

    public bool isAreaDamage => areaDamageType != AreaDamageType.NONE;

    static GameManager Game => GameManager.GetInstance();

    internal void SetLook(Sprite? picture, AreaDamageType area, float size)
    {
        areaDamageType = area;
        if (mPicture is not null && picture is not null) mPicture.Sprite = picture;
        if (mLook is not null) mLook.Scale = new(size, size);
        float radius = kRadius * MathF.Max(1, size);
        // Changing the collider takes time, and most bullets come from the same weapon as the last.
        if (mOutline.Radius != radius) mOutline.Radius = radius;
    }

    /// <summary>Shows or hides the bullet. A hidden one flies on.</summary>
    public void Show(bool shown) => bulletProjectile.Look?.Node.Active = shown;

    public void SendHitData(string shooter, string victim, string gun)
    {
        if (Game.GetPWPlayerController(shooter) is not { Player: { } actor }) return;
        if (actor.IsPlayedHere())
        {
            actor.SendBulletHit(new BulletHit { vid = victim, WeaponId = gun }, isBot: actor.IsBot());
            return;
        }
        // The owner of the squad reports what a disconnected player hits.
        if (!actor.IsDisconnectedNow()) return;
        string? owner = Game.GameData.State.GetSquadOwnerId(actor.PlayerIds()?.SquadId);
        if (string.IsNullOrEmpty(owner) || !VLSDKManager.IsMe(new RoomId(owner))) return;
        Game.GameData.State.MyPlayer().SendBotBulletFire(new BotBulletFire { playerId = owner, killerId = shooter, victimId = victim });
    }

    /// <summary>Reports a hit by the player in an offline scene, such as the tutorial. The hit charges the super weapon, if the player has one there.</summary>
    public static void SendFtueHitData() => GameActionManager.BullteDamage.OnDamage?.Invoke();

    public void HandleAreaDamage(string owner, Vector2 at)
    {
        if (!isAreaDamage || isDamageAreaActionSent) return;
        isDamageAreaActionSent = true;
        if (MyPumbleWarsManager.Instance is { OfflineMode: true }) TestAreaDamage(areaDamageType, at);
        else if (Game.GameData.State.GetActorPlayer(owner) is { } actor && actor.IsPlayedHere())
            SFSSendAreaDamageHitAction(areaDamageType, at, actor.IsBot() ? actor.Id : null);
    }

    /// <param name="bot">Id of the bot that has fired; null for the local player.</param>
    public static void SFSSendAreaDamageHitAction(AreaDamageType type, Vector2 at, string? bot)
    {
        float radius = MatchRules.Of<ShooterRules>().Areas[$"{type}".ToLowerInvariant()].Radius;
        if (type == AreaDamageType.MOLLY) Game.SFS.SendMollyHitAction(at, radius, bot);
        else Game.SFS.SendTornadoHitAction(at, radius, bot);
    }

    /// <summary>Creates a fire or a tornado in a scene without a room. It does damage, and disappears after its usual time.</summary>
    public static void TestAreaDamage(AreaDamageType type, Vector2 at) => MyPumbleWarsManager.Instance?.Run(OfflinePatch.HurtToys(type, at));

    protected override void OnCreated()
    {
        bulletProjectile = Node.Get<Projectile>()!;
        damageOnTouch = Node.Get<DamageOnTouch>()!;
        damageOnTouch.HitCharacter += SendHitData;
        damageOnTouch.HitFeedback += SendAreaDamageActionForDamageable;
        damageOnTouch.HitOther += OnHitOther;
        bulletProjectile.HitGround += SendAreaDamageActionForNonDamageable;
    }

    protected override void OnEnabled()
    {
        isDamageAreaActionSent = false;
        Show(true);
    }

    /// <summary>Called when the bullet hits a character. Shows the hit, and starts the fire or tornado that the bullet may cause.</summary>
    void SendAreaDamageActionForDamageable(Health health, Node victim, string owner, string victimId)
    {
        bool isMine = Game.IsPWTutorial ? owner == PWTutorialGameManager.kMyId : VLSDKManager.IsMe(new RoomId(owner));
        if (HitEffects.Instance is { } effects) effects.Hit(victim.WorldPosition, isMine, health.Immune);
        if (Game.IsPWTutorial && isMine) SendFtueHitData();
        HandleAreaDamage(owner, victim.WorldPosition);
    }

    void OnHitOther(string owner)
    {
        if (HitEffects.Instance is { } effects) effects.Wall(Node.WorldPosition);
        HandleAreaDamage(owner, Node.WorldPosition);
    }

    /// <summary>Called when the bullet lands without a hit.</summary>
    void SendAreaDamageActionForNonDamageable(string owner) => HandleAreaDamage(owner, Node.WorldPosition);
}
