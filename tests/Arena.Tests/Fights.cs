/*
 * Checks aiming, weapons, damage and zones with a few characters built by hand instead of a loaded
 * scene. The test runner creates a new instance of the class for each test, so each has its own
 * running engine, which Dispose stops. A test typically places characters with MakeCharacter,
 * gives one a gun with Arm, and lets time pass with Run before it looks at health, ammunition or
 * projectiles. A character starts with 1000 health and a shot takes 100, so 900 means one hit.
 */
using System.Numerics;
using Arena;
using Engine;

namespace Tests;

public sealed class Fights : IDisposable
{
    readonly TestArena mArena = new();

    public void Dispose() => mArena.Dispose();

    /// <summary>Runs the game for some seconds. New components start in the first frame, so tests run it briefly before they act.</summary>
    static void Run(float seconds)
    {
        // Rounds the number of steps, because a quotient slightly above a whole number, such as
        // 6.0001, would otherwise run one step too many.
        for (int i = 0; i < MathF.Round(seconds / Clock.Step); i++) App.Advance(Clock.Step);
    }

    /// <summary>Creates a character that can walk, shoot and be hit.</summary>
    static Character MakeCharacter(string id, Vector2 at)
    {
        // The character has two circles: a solid one of radius 0.4 for its body, and a larger
        // trigger of 0.55 on a child node, which also holds its health. Both the character and the
        // health get the same ID.
        var node = new Node(id) { Position = at, Layer = "Player" };
        node.Add<Body>();
        node.Add<CircleCollider>().Radius = 0.4f;
        var character = node.Add<Character>();
        character.PlayerId = id;
        node.Add<Walking>();
        var hurt = new Node("Hurt", node) { Layer = "Enemies" };
        var circle = hurt.Add<CircleCollider>();
        circle.Radius = 0.55f;
        circle.Trigger = true;
        hurt.Add<Health>().OwnerId = id;
        node.Add<WeaponHandler>().Attachment = new Node("Hand", node) { Position = new(0, 0.8f) };
        return character;
    }

    /// <summary>Gives the character a gun that shoots to the right and does 100 damage.</summary>
    static Weapon Arm(Character character)
    {
        // Replaces any weapon the character holds, so a weapon returned by an earlier call is no
        // longer the current one. Script control keeps the aim at the direction set here; tests of
        // other ways to aim must change it.
        var hand = character.FindAbility<WeaponHandler>()!;
        hand.ChangeWeapon(Content.Get<Template>("Gun"), "gun");
        var weapon = hand.CurrentWeapon!;
        weapon.Node.Get<WeaponAim>()!.Control = AimControl.Script;
        weapon.Node.Get<WeaponAim>()!.CurrentAim = Vector2.UnitX;
        ((FighterGun)weapon).Damage = 100;
        return weapon;
    }

    /// <summary>
    /// The first value away from the joystick's middle only starts the aim. A joystick in its middle doesn't start it, and if it is released there, nothing is
    /// thrown.
    /// </summary>
    [Fact]
    public void The_aim_of_a_throw_starts_once_and_is_released_with_its_last_value()
    {
        var heard = new List<string>();
        var input = new Node("Input").Add<ArenaInput>();
        input.AimStarted += () => heard.Add("start");
        input.AimInput += v => heard.Add($"aim {v.X}");
        input.AimReleased += v => heard.Add($"release {v.X}");
        // The 0 is only reported as an aim, the 1 starts the aim without being reported itself,
        // and the 0.5 is reported and is therefore the value at release. The second aim ends in
        // the middle, so its release adds nothing to the list.
        foreach (var x in (ReadOnlySpan<float>)[0, 1, 0.5f]) input.SetConsumableAim(new(x, 0));
        input.SetAimInputReleased();
        input.SetConsumableAim(new(0.2f, 0));
        input.SetConsumableAim(Vector2.Zero);
        input.SetAimInputReleased();
        Assert.Equal(["aim 0", "start", "aim 0.5", "release 0.5", "start", "aim 0"], heard);
    }

    /// <param name="height">Height of the pointer above the character's feet.</param>
    [Theory]
    [InlineData(0.9f, false, 900)]
    [InlineData(2.2f, false, 900)]
    [InlineData(1.8f, true, 1000)]
    [InlineData(2.2f, true, 900)] // above the leaves
    public void The_mouse_aims_at_any_character_under_the_pointer_unless_leaves_hide_it(float height, bool hides, int healthLeft)
    {
        // The trigger that takes damage ends 0.55 above the feet. A pointer at 2.2 is far above
        // it, so a hit there shows that the shot went to the character and not to the pointer
        // itself. Behind the leaves, at 1.8, the shot has to miss.
        var weapon = Arm(MakeCharacter("A", default));
        var who = MakeCharacter("B", new(5, -2));
        who.IsHidden = hides;
        if (hides) new Node("Map").Add<MapView>().Show(new() { Bushes = [new() { Props = [new() { Art = "market/bush_tall", At = new(5, -2.2f) }] }] });
        var victim = who.FindAbility<Health>()!;
        weapon.Node.Get<WeaponAim>()!.Control = AimControl.Mouse;
        new Node("Camera").Add<Camera>().Size = 6;
        // Lets the components and the camera start, since the next line needs the main camera. The
        // run after it lets the weapon take up the new pointer position before it fires.
        Run(0.1f);
        Pointer.Main.Position = Camera.Main!.ToScreen(new(5, -2 + height));
        Run(0.1f);
        weapon.Fire();
        Run(1);
        Assert.Equal(healthLeft, victim.Current);
    }

    [Theory]
    [InlineData(false, "Near")]
    [InlineData(true, "Far")]
    public void Auto_aim_ignores_hidden_characters(bool hides, string found)
    {
        // Near is 3 units away and Far is 5, so Near is chosen unless it is hidden. Nodes are
        // named after their characters' IDs, which is how the target is recognised.
        var aim = Arm(MakeCharacter("A", default)).Node.Add<AutoAim>();
        MakeCharacter("Near", new(3, 0)).IsHidden = hides;
        MakeCharacter("Far", new(0, 5));
        Run(0.3f);
        Assert.Equal(found, aim.Target?.Name);
    }

    [Fact]
    public void A_shot_outlives_its_weapon_and_the_next_weapon_reuses_its_projectiles()
    {
        var shooter = MakeCharacter("A", default);
        var victim = MakeCharacter("B", new(5, 0)).FindAbility<Health>()!;
        var weapon = Arm(shooter);
        Run(0.1f);
        weapon.Fire();
        Run(0.1f);
        // Includes inactive projectiles, so that the later comparison covers those waiting to be
        // reused. If the second weapon made any projectile of its own, the two lists would differ.
        var made = Scenes.FindAll<Projectile>(includeInactive: true);
        weapon = Arm(shooter);
        Run(1);
        Assert.Equal(900, victim.Current);
        weapon.Fire();
        Run(0.1f);
        Assert.Equal(made, Scenes.FindAll<Projectile>(includeInactive: true));
        // Takes the weapon away while its second shot is still in the air. The shot must land all
        // the same, which brings the victim from 900 to 800.
        shooter.FindAbility<WeaponHandler>()!.ChangeWeapon(null, "");
        Run(1);
        Assert.Equal(800, victim.Current);
    }

    [Fact]
    public void A_burst_uses_its_rounds_and_the_magazine_reloads_step_by_step_or_at_once()
    {
        var shooter = MakeCharacter("A", default);
        var weapon = Arm(shooter);
        var hand = shooter.FindAbility<WeaponHandler>()!;
        weapon.BurstLength = 3;
        weapon.BurstTimeBetweenShots = 0.06f;
        weapon.TimeBetweenUses = 0.2f;
        weapon.MagazineSize = 6;
        weapon.AmmoLoaded = 6;
        weapon.QuickReload = true;
        weapon.QuickReloadTime = 0.5f;
        weapon.ReloadTime = 1;
        var used = 0;
        weapon.Used += () => used++;
        Run(0.04f);
        hand.ShootStart();
        hand.ShootStart(); // ignored, since the weapon is still firing
        // The burst takes all three of its rounds from the magazine at its start, 6 - 3 = 3,
        // although the later two shots are still to come at 0.06 and 0.12 seconds.
        Assert.Equal((1, 3, WeaponState.Start), (used, weapon.AmmoLoaded, weapon.State));
        Run(0.2f);
        Assert.Equal(3, Scenes.FindAll<Projectile>().Length);
        Run(0.8f);
        Assert.Equal(6, weapon.AmmoLoaded);

        // From here, ammunition is limited to 4 spare rounds. Two bursts empty the magazine of 6,
        // and the reload, which starts by itself, can then load only those 4 and leaves none.
        weapon.QuickReload = false;
        weapon.InfiniteAmmo = false;
        weapon.AmmoAvailable = 4;
        for (int i = 0; i < 2; i++)
        {
            hand.ShootStart();
            // Longer than a burst and the pause after it, 0.12 + 0.2 = 0.32 seconds, so that the
            // next ShootStart isn't ignored.
            Run(0.4f);
        }
        Assert.Equal((0, WeaponState.Reload), (weapon.AmmoLoaded, weapon.State));
        Run(1.1f);
        Assert.Equal((4, 0, WeaponState.Idle), (weapon.AmmoLoaded, weapon.AmmoAvailable, weapon.State));
    }

    [Fact]
    public void The_recoil_of_a_long_burst_does_not_displace_the_shooter_for_good()
    {
        var shooter = MakeCharacter("A", default);
        var weapon = Arm(shooter);
        weapon.RecoilForce = 4;
        Run(0.04f);
        float farthest = 0;
        for (int shot = 0; shot < 30; shot++)
        {
            weapon.Fire();
            Run(0.2f);
            // The gun points to the right, so recoil pushes the shooter towards negative X, and
            // the smallest X is the greatest displacement.
            farthest = MathF.Min(farthest, shooter.Node.Position.X);
        }
        Assert.InRange(farthest, -1, -0.1f);
        Run(2);
        Assert.Equal(0, shooter.Node.Position.X, 0.05f);
    }

    /// <summary>
    /// The wall at 3.5 is the hardest case: the victim's trigger begins at 4 - 0.55 = 3.45, so the
    /// wall stands within its edge. At a distance of 30, the shot ends before it arrives.
    /// </summary>
    [Theory]
    [InlineData(4, null, 900)]
    [InlineData(4, 2f, 1000)]
    [InlineData(4, 3.5f, 1000)]
    [InlineData(30, null, 1000)]
    public void A_shot_damages_a_character_in_range_but_not_through_a_wall(float distance, float? wallAt, int healthLeft)
    {
        var shooter = MakeCharacter("A", default);
        var victim = MakeCharacter("B", new(distance, 0));
        if (wallAt is { } x) new Node("Wall") { Position = new(x, 0), Layer = "World" }.Add<BoxCollider>().Size = new(0.2f, 3);
        var weapon = (FighterGun)Arm(shooter);
        weapon.Size = 3; // a large bullet, which might reach through the wall
        Run(0.04f);
        weapon.Fire();
        Run(1);
        Assert.Equal(healthLeft, victim.Node.GetBelow<Health>()!.Current);
        Assert.Equal(1000, shooter.Node.GetBelow<Health>()!.Current);
        Assert.Empty(Scenes.FindAll<Projectile>());
        Assert.Empty(mArena.Logged);
    }

    [Fact]
    public void A_character_dies_once_and_has_full_health_when_reactivated()
    {
        var health = MakeCharacter("A", default).Node.GetBelow<Health>()!;
        var ends = 0;
        health.Died += () => ends++;
        health.Damage(400, instigator: null, flicker: 0, invincible: 0.5f);
        health.Damage(400, instigator: null, flicker: 0, invincible: 0); // no effect, since the character is still invincible
        Assert.Equal(600, health.Current);
        Run(0.6f);
        // The 0.5 seconds of invincibility are over. Of the 700 damage only 600 can be taken, so
        // health stops at 0 instead of becoming negative.
        health.Damage(700, instigator: null, flicker: 0, invincible: 0);
        // Neither of these may call Died again.
        health.Damage(700, instigator: null, flicker: 0, invincible: 0);
        health.Current = 0;
        Assert.Equal((0, 1), (health.Current, ends));
        // Disabled by hand to show that reactivation restores the collider as well as the health.
        health.Node.Get<Collider>()!.Enabled = false;
        health.Node.Active = false;
        health.Node.Active = true;
        Assert.Equal((1000, true), (health.Current, health.Node.Get<Collider>()!.Enabled));
    }

    [Fact]
    public void A_zone_admits_a_character_who_recovers_inside_it_and_respects_its_limit_of_uses()
    {
        var node = new Node("Zone") { Layer = "Zones" };
        var circle = node.Add<CircleCollider>();
        circle.Radius = 1;
        circle.Trigger = true;
        var zone = node.Add<PickyZone>();
        zone.Automatic = true;
        zone.Uses = 1;
        var guest = MakeCharacter("A", default);
        guest.Condition = CharacterCondition.Down;
        Run(0.2f);
        // A character who is down is neither inside nor refused: a failed condition doesn't lead
        // to PromptError.
        Assert.Equal((0, 0), (zone.Inside.Length, zone.Refused));
        guest.Condition = CharacterCondition.Normal;
        Run(0.1f);
        // The guest hasn't moved, so the zone must check those within it again. This entry
        // consumes its only use, and the return below is refused though the guest counts as
        // inside.
        Assert.Equal((1, 0), (zone.Inside.Length, zone.Refused));
        guest.Node.WorldPosition = new(5, 0);
        Run(0.1f);
        Assert.Empty(zone.Inside);
        guest.Node.WorldPosition = default;
        Run(0.1f);
        Assert.Equal((1, 1), (zone.Inside.Length, zone.Refused));
    }

    sealed class PickyZone : ButtonZone
    {
        public int Refused;
        /// <summary>
        /// Leaves out triggers, so that a character counts by its body and not by its hurt circle
        /// as well. The last condition needs a Character at or above the collider.
        /// </summary>
        public override bool CheckConditions(Collider collider) =>
            base.CheckConditions(collider) && !collider.Trigger && collider.Node.GetAbove<Character>()!.Condition == CharacterCondition.Normal;
        public override void PromptError() => Refused++;
    }
}
