/*
 * Checks that burning shots, fire, tornadoes and knock-outs run their full course. Every test
 * opens its own TestGame, sets up a victim or toys, moves the clock on with App.Advance, and
 * compares health or visibility with exact values. The advanced times have to outlast the last hit
 * of an effect.
 */
using Arena;
using Engine;

namespace Client.Tests;

public sealed class MatchEffectTests
{
    [Theory]
    [InlineData(true, 600)]
    [InlineData(false, 1000)]
    public void A_burning_shot_in_an_offline_match_lights_one_fire_that_hurts_four_times(bool isOffline, int expectedHealth)
    {
        using var game = new TestGame();
        GameManager.GetInstance().IsPWTutorial = isOffline;
        var shot = Content.Get<Template>("BurningBullet")!.Make().Get<DamageOnTouch>()!;
        shot.MinDamage = shot.MaxDamage = 100;
        var victim = new Node("Victim") { Position = new(50, 50) }.Add<Health>();

        const string shooterId = "me", victimId = "toy";
        // Two hits in a row still light one fire. It takes 4 × 100 from 1000 and leaves 600; in
        // the other case no fire is lit and the health stays at 1000.
        for (int hit = 0; hit < 2; hit++) shot.HitFeedback!(victim, victim.Node, shooterId, victimId);
        Assert.Equal(isOffline ? 1 : 0, victim.Node.Children.Length);
        App.Advance(4.3f);
        Assert.Equal(expectedHealth, victim.Current);
        Assert.Empty(victim.Node.Children);
    }

    /// <summary>The fire hurts eight times, the tornado five times.</summary>
    [Theory]
    [InlineData(AreaDamageType.MOLLY, 1000 - 8 * 45)]
    [InlineData(AreaDamageType.TORNADO, 1000 - 5 * 40)]
    public void Fire_and_tornadoes_hurt_the_toys_inside_them_in_offline_matches(AreaDamageType type, int expectedHealth)
    {
        using var game = new TestGame();
        var near = MakeToy(x: 2);
        var far = MakeToy(x: 6);
        // The effect is centred on the origin: it reaches the toy at 2 but not the one at 6. Fire
        // leaves 640, a tornado 800.
        near.Run(OfflinePatch.HurtToys(type, at: default));
        App.Advance(5);
        Assert.Equal(expectedHealth, near.Health.Current);
        Assert.Equal(1000, far.Health.Current);

        static Toy MakeToy(float x)
        {
            var toy = Content.Get<Template>("Toy")!.Make().Get<Toy>()!;
            toy.Node.WorldPosition = new(x, 0);
            toy.Appear();
            return toy;
        }
    }

    [Fact]
    public void A_knocked_out_toy_disappears_and_can_appear_again()
    {
        using var game = new TestGame();
        var toy = Content.Get<Template>("Toy")!.Make().Get<Toy>()!;
        for (int life = 0; life < 2; life++)
        {
            // The first life ends with an inactive node, so the second has to switch it on again.
            toy.Node.Active = true;
            toy.Appear();
            App.Advance(3);
            toy.Health.Current = 0;
            // The body is still there 1.8 seconds after the knock-out and gone by 2.2.
            App.Advance(1.8f);
            Assert.True(toy is { Node.Active: true, Character.Condition: CharacterCondition.Dead });
            App.Advance(0.4f);
            Assert.False(toy.Node.Active);
        }
    }
}
