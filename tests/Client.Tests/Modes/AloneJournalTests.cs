using Engine;

namespace Client.Tests;

/// <summary>Scenes without a room: the tutorials, Zombie Mode, and trying out a hero.</summary>
public sealed class AloneJournalTests : StagedMatch
{
    static PWTutorialGameManager Scene => PWTutorialGameManager.Instance!;

    [Theory]
    [InlineData(false, "first_lesson")]
    [InlineData(true, "rumble_lesson")]
    public void A_tutorial_leads_from_step_to_step(bool isRumble, string journal)
    {
        Game.IsRumbleOnboarding = isRumble;
        Enter("QZ_QuorrelTutorialScene", journal);
        var lesson = isRumble ? Scenes.Find<OnboardingManagerScript>()! : (StepLesson)Scenes.Find<NewOnboardingManagerScript>()!;
        // The end of the tutorial isn't played, since it leads into a match.
        int steps = isRumble ? 6 : 18;
        for (int step = 0; step < steps; step++) Step("has done it", lesson.NextOnboarding, seconds: 1.6f);
        CloseJournal();
    }

    [Fact]
    public void Toys_attack_in_waves_until_the_player_is_knocked_out()
    {
        Game.IsTryHeroTutorial = true;
        Game.IsZombieMode = true;
        Enter("zombie_scene", "zombies");
        RecordAfter(6);
        Hold("D");
        Step("shoots to the right", () => Hand.Tap(new System.Numerics.Vector2(1300, 540)), seconds: 0.3f);
        Step("is hit", () => Scene.mainPlayer!.InputController.PlayerHealth.Current /= 2);
        FinishRun(toys: 2);
        PlayAgain();
        FinishRun(toys: 3); // beats the record by one toy
        PlayAgain();
        FinishRun(toys: 1); // falls short of it
        CloseJournal();

        // Knocks out some toys, and then the player.
        void FinishRun(int toys)
        {
            for (int fallen = 0; fallen < toys; fallen++) Step("a toy falls", KnockOutToy, seconds: 3);
            Step("falls", () => Scene.mainPlayer!.InputController.PlayerHealth.Current = 0, seconds: 4);
        }

        void PlayAgain()
        {
            Reopen("zombie_scene", () => PWTutorialGameManager.Instance is { mainPlayer: not null });
            RecordAfter(6);
        }

        static void KnockOutToy()
        {
            Toy standing = Scenes.FindAll<Toy>().First(toy => toy.Health.Current > 0);
            standing.Health.Current = 0;
        }
    }

    [Fact]
    public void A_toy_that_bites_from_the_front_does_not_hide_the_hero()
    {
        Game.IsTryHeroTutorial = true;
        Game.IsZombieMode = true;
        Game.IsPWTutorial = true;
        ReadHeroes();
        Load("zombie_scene", () => PWTutorialGameManager.Instance is { mainPlayer: not null });
        var me = Scene.mainPlayer!.Node;
        var toy = Content.Get<Template>("Toy")!.Make().Get<Toy>()!;
        toy.Node.WorldPosition = me.WorldPosition - new System.Numerics.Vector2(0.3f, 0.9f);
        App.Advance(0.02f);
        // What is higher up in the world is drawn first, and so behind the rest.
        float sortedAt = toy.Node.WorldPosition.Y - toy.Look.SortBelow;
        Assert.InRange(sortedAt, me.WorldPosition.Y + 0.1f, me.WorldPosition.Y + 1);
    }

    [Fact]
    public void Weapons_and_power_ups_are_ready_again_after_a_while_in_Zombie_Mode()
    {
        const string kHeal = "2", kGrenade = "3", kSuperWeapon = "Q";
        Game.IsTryHeroTutorial = true;
        Game.IsZombieMode = true;
        Enter("zombie_scene", "zombie_arms", hero: "IGS-1-5");
        RecordAfter(6);
        var health = Scene.mainPlayer!.InputController.PlayerHealth;
        health.Immune = true;

        // Nothing is ready yet, so the keys have no effect, not even once the player has been hit.
        Press(kSuperWeapon, kHeal);
        for (int time = 0; time < 2; time++)
        {
            Step("is hit", () => health.Current = health.Maximum / 2, seconds: 0.2f);
            Press(kHeal, kGrenade);
        }

        // After a while, the grenade and the super weapon are ready, but healing isn't.
        RecordAfter(20);
        Press(kHeal, kGrenade, kSuperWeapon);
        Step("shoots with the super weapon", () => Hand.Tap(new System.Numerics.Vector2(1300, 540)), seconds: 0.3f);

        // Later, healing is ready, too.
        RecordAfter(15);
        Step("is hit", () => health.Current = health.Maximum / 2, seconds: 0.2f);
        Press(kHeal);
        CloseJournal();
    }

    [Fact]
    public void A_player_who_tries_a_hero_finds_power_ups_respawns_and_wins_after_ten_toys()
    {
        const string kUsePowerUp = "E";
        Game.IsTryHeroTutorial = true;
        Game.IsZombieMode = false;
        Enter("zombie_scene", "trial");
        // In two steps, so that the journal also shows the scene in between.
        RecordAfter(5);
        RecordAfter(8);
        var me = Scene.mainPlayer!;
        for (int time = 0; time < 2; time++)
        {
            Step("runs to a gift", () => me.Node.WorldPosition = Scenes.FindAll<TryHeroPowerupScript>().First().Node.WorldPosition, seconds: 0.5f);
            Press(kUsePowerUp);
        }
        Step("falls", () => me.InputController.PlayerHealth.Current = 0, seconds: 2);
        RecordAfter(4);
        Step("ten toys fall", () =>
        {
            var standing = Scenes.FindAll<Toy>().Where(toy => toy.Health.Current > 0).Take(PWTutorialGameManager.MAX_ZOMBIES_KILL);
            foreach (var toy in standing.ToList()) toy.Health.Current = 0;
        }, seconds: 2);
        CloseJournal();
    }

    /// <param name="hero">Id of a hero at a certain level, such as IGS-1-5; empty for the default hero.</param>
    void Enter(string scene, string journal, string hero = "")
    {
        ReadHeroes();
        if (hero != "") Game.pWPlayerConfig = Game.HeroManager!.BuildPlayerHero(hero, skinId: "", itemInventory: null);
        Game.IsPWTutorial = true;
        Open(scene, () => PWTutorialGameManager.Instance is { mainPlayer: not null }, journal);
    }
}
