/*
 * Carries one fighter of the sandbox through its rounds, as the player or as a bot. Become must
 * run first and only once, because it looks up the abilities that the other methods use and
 * subscribes to the events of the health and the weapon. Appear then starts each round, and
 * OnFrame applies power-ups and slow healing while the fighter is up. Hits and the knockout arrive
 * as events in OnHit and OnDied. OnDied raises Out, upon which Brawl counts the score and calls
 * Appear again after a delay.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace Arena;

/// <summary>A fighter in the sandbox: a hero with a name, a weapon and a score.</summary>
public sealed class Fighter : Component
{
    /// <summary>
    /// The delay counts from the latest hit, so each new hit puts off the slow healing again.
    /// </summary>
    const float kHealDelay = 6, kSpeedTime = 10, kShieldTime = 10, kSpeedFactor = 1.25f;
    /// <summary>Shares of the full health that a fighter regains: each second, and with a power-up.</summary>
    const float kHealedPerSecond = 0.04f, kHealedByGift = 0.45f;
    /// <summary>
    /// Full volume at the fighter itself, 0.8 at 6 units, silent from 20 units on.
    /// </summary>
    static readonly Curve sVolumeByDistance = new(new(0, 1), new(6, 0.8f), new(20, 0));
    static readonly Color sMine = Color.Parse("#8BE04E")!.Value, sFoe = Color.Parse("#FF417F")!.Value;
    static readonly Color sMyHits = Color.Parse("#FFD23F")!.Value;
    static readonly Color sBlueShot = Color.Parse("#2AB6FF")!.Value;

    [Field] Skeleton mLook = null!;
    [Field] Health mHealth = null!;
    [Field] Label mName = null!;
    [Field] Image mRing = null!;
    [Field] Sprite mMyRing = null!;
    [Field] Sprite mFoeRing = null!;
    [Field] Template mWeapon = null!;
    [Field] Node mBot = null!;
    /// <summary>Holds the name and the health bar above the fighter.</summary>
    [Field] Node mHead = null!;
    [Field] Template mAppears = null!;
    [Field] Template mFalls = null!;
    [Field] Node? mShield;
    [Field] Sound? mHits;
    [Field] Sound? mHurts;

    Character mCharacter = null!;
    WeaponHandler mHand = null!;
    Walking mWalking = null!;
    SoundSource? mSource;
    Sound? mShotSound;

    /// <summary>Health when the frame began or, if the fighter was hit since, after that hit. The next hit shows the difference as damage.</summary>
    int mLastSeenHealth;
    /// <summary>
    /// Times on the game clock. Each effect holds while the clock is below its value, so nothing
    /// has to switch it off.
    /// </summary>
    double mHurtAt, mShieldUntil, mFastUntil;

    /// <summary>Regained health that isn't a whole point yet.</summary>
    float mHealed;

    public int Score { get; set; }
    /// <summary>
    /// Reads the label, so this is the name as escaped in Become.
    /// </summary>
    public string Title => mName.Text;
    public bool IsMe { get; private set; }
    public Character Character => mCharacter;
    public Health Health => mHealth;
    public bool IsOut => mCharacter.Condition == CharacterCondition.Dead;
    /// <summary>Called when the fighter is knocked out. The second argument is the fighter who did it, if any.</summary>
    public Action<Fighter, Fighter?>? Out { get; set; }

    internal void Become(FighterKit kit, string name, bool isMe)
    {
        mCharacter = Node.Get<Character>()!;
        mHand = mCharacter.FindAbility<WeaponHandler>()!;
        mWalking = mCharacter.FindAbility<Walking>()!;
        IsMe = isMe;
        mCharacter.PlayerId = name;
        mHealth.OwnerId = name;
        mName.Text = Label.Escape(name);
        mLook.Skin = $"{kit.Skin}_primary";
        // Renders the skin before the fighter is first drawn.
        mLook.Wear($"{kit.Skin}_primary");
        mRing.Sprite = isMe ? mMyRing : mFoeRing;
        mHealth.Maximum = kit.Health;
        mHealth.Initial = kit.Health;
        mHealth.Current = kit.Health;
        if (mHealth.Bar is { } bar) bar.Color = isMe ? sMine : sFoe;
        mWalking.Speed = kit.Speed;
        mWalking.ByScript = !isMe;
        mHealth.Hit += OnHit;
        mHealth.Died += OnDied;
        mHand.Laser = isMe;
        mHand.ChangeWeapon(mWeapon, kit.Skin);
        // The weapon exists only after ChangeWeapon, and the template must hold a FighterGun or
        // the cast throws.
        var weapon = (FighterGun)mHand.CurrentWeapon!;
        kit.Arm(weapon);
        weapon.BulletColor = isMe ? sBlueShot : sFoe;
        weapon.Used += OnShot;
        mShotSound = Content.Get<Sound>($"Shot_{kit.Name}");
        mBot.Active = !isMe;
    }

    /// <summary>Spawns or respawns the fighter at a place.</summary>
    public void Appear(Vector2 place)
    {
        // From here on, undoes what OnDied and FadeOut did: condition, bot, name, ring, opacity
        // and collider.
        Node.WorldPosition = place;
        mCharacter.Condition = CharacterCondition.Normal;
        mCharacter.Reset();
        mHealth.Reset();
        // After a knockout the bot's node is still inactive here, so the search must include
        // inactive nodes.
        mBot.GetBelow<Brain>(includeInactive: true)?.Reset();
        mBot.Active = !IsMe;
        mHead.Active = true;
        mRing.Node.Active = true;
        mLook.Alpha = 1;
        mCharacter.Animator?.Play("Spawn");
        Effects.Show(mAppears, place);
        if (Node.Get<Collider>() is { } body) body.Enabled = true;
    }

    /// <summary>Gives the fighter the effect of a power-up.</summary>
    public void Take(GiftKind kind)
    {
        switch (kind)
        {
            // The cast drops fractions: with a maximum of 50, the gift is worth 22 points, not
            // 22.5.
            case GiftKind.Health: Heal((int)(mHealth.Maximum * kHealedByGift)); break;
            // A second power-up restarts the 10 seconds and doesn't add to what is left.
            case GiftKind.Speed: mFastUntil = Clock.Now + kSpeedTime; break;
            case GiftKind.Shield: mShieldUntil = Clock.Now + kShieldTime; break;
        }
    }

    protected override void OnFrame()
    {
        // The character is null until Become has run.
        if (mCharacter is null || IsOut) return;
        mLastSeenHealth = mHealth.Current;
        mWalking.ContextSpeed = Clock.Now < mFastUntil ? kSpeedFactor : 1;
        mHealth.Immune = Clock.Now < mShieldUntil;
        if (mShield is not null) mShield.Active = mHealth.Immune;
        if (Clock.Now < mHurtAt + kHealDelay || mHealth.Current >= mHealth.Maximum) return;
        // Health is whole points, but a frame yields less than one. With a maximum of 100 and 60
        // frames a second, about 0.067 is added per frame, so a point comes every 15 frames or so.
        mHealed += kHealedPerSecond * mHealth.Maximum * Clock.Delta;
        var whole = (int)mHealed;
        mHealed -= whole;
        if (whole > 0) Heal(whole);
    }

    void Heal(int amount) => mHealth.Current = Math.Min(mHealth.Maximum, mHealth.Current + amount);

    void OnShot()
    {
        Source.PlayOver(mShotSound);
        if (IsMe) FollowCamera.Shake(Node.WorldPosition, strength: 0.03f, time: 0.08f);
    }

    SoundSource Source => mSource ??= CreateSource();

    SoundSource CreateSource()
    {
        var source = Node.Add<SoundSource>();
        source.Reach = sVolumeByDistance;
        return source;
    }

    void OnHit()
    {
        mHurtAt = Clock.Now;
        var by = mHealth.Attacker?.Get<Fighter>();
        // Only hits that the player takes or deals get a sound and a number. Bots that hit each
        // other do so without either.
        if (IsMe || by is { IsMe: true })
        {
            var sound = IsMe ? mHurts : mHits;
            var color = IsMe ? sFoe : sMyHits;
            Source.PlayOver(sound);
            mHealth.HitBar?.Show(mLastSeenHealth - mHealth.Current, Node.WorldPosition + new Vector2(0, 1.6f), color);
        }
        // Two hits in one frame, from 100 to 70 to 50, thus show 30 and 20 rather than 30 and 50.
        mLastSeenHealth = mHealth.Current;
        if (mHealth.Attacker?.Get<Character>() is { } attacker) mBot.GetBelow<Brain>()?.Notice(attacker);
    }

    void OnDied()
    {
        // A repeated event must not raise Out twice, since Brawl would count another point and
        // start another return.
        if (IsOut) return;
        mCharacter.Condition = CharacterCondition.Dead;
        mHand.ShootStop();
        mWalking.Reset();
        mBot.Active = false;
        mHead.Active = false;
        mRing.Node.Active = false;
        if (Node.Get<Collider>() is { } body) body.Enabled = false;
        mCharacter.Animator?.Play("Death");
        Effects.Show(mFalls, Node.WorldPosition + new Vector2(0, 1));
        FollowCamera.Shake(Node.WorldPosition, strength: 0.22f, time: 0.35f);
        Run(FadeOut());
        // Comes last, so that listeners find the fighter fully knocked out. The second argument is
        // null if the attacker is missing or no Fighter, and Brawl then gives no point.
        Safely.Call(Out, this, mHealth.Attacker?.Get<Fighter>());
    }

    IEnumerator FadeOut()
    {
        // The wait and the fade take 2.1 seconds together. This must stay below Brawl's respawn
        // delay of 3, or the fade would still run after Appear has made the fighter visible.
        yield return Wait.Seconds(1.6f);
        yield return mLook.FadeTo(0, 0.5f);
    }
}
