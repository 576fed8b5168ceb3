using Engine;

namespace Client.Tests;

/// <summary>What is played without a room: the lessons and the attic full of toys.</summary>
public sealed class AloneJournalTests : StagedMatch
{
    static PWTutorialGameManager Scene => PWTutorialGameManager.Instance!;

    [Theory]
    [InlineData(false, "first_lesson")]
    [InlineData(true, "rumble_lesson")]
    public void A_lesson_leads_from_step_to_step(bool isRumble, string journal)
    {
        Game.IsRumbleOnboarding = isRumble;
        Enter("QZ_QuorrelTutorialScene", journal);
        var lesson = isRumble ? Scenes.Find<OnboardingManagerScript>()! : (StepLesson)Scenes.Find<NewOnboardingManagerScript>()!;
        // the last one leads into a match
        for (int step = isRumble ? 6 : 18; step > 0; step--) See("has done it", lesson.NextOnboarding, 1.6f);
        Close();
    }

    [Fact]
    public void Toys_come_in_waves_until_one_has_fallen()
    {
        (Game.IsTryHeroTutorial, Game.IsZombieMode) = (true, true);
        Enter("zombie_scene", "zombies");
        Pass(6);
        Hold("D");
        See("shoots to the right", () => Hand.Tap(new System.Numerics.Vector2(1300, 540)), 0.3f);
        See("is hit", () => Scene.mainPlayer!.InputController.PlayerHealth.Current /= 2);
        // the second beats the best by one, the third falls short of it
        foreach (int toys in (int[])[2, 3, 1])
        {
            for (int toy = 0; toy < toys; toy++) See("a toy falls", () => Scenes.FindAll<Toy>().First(toy => toy.Health.Current > 0).Health.Current = 0, 3);
            See("falls", () => Scene.mainPlayer!.InputController.PlayerHealth.Current = 0, 4);
            if (toys == 1) break;
            Reopen("zombie_scene", () => PWTutorialGameManager.Instance is { mainPlayer: not null });
            Pass(6);
        }
        Close();
    }

    [Fact]
    public void A_toy_that_bites_the_hero_from_before_does_not_hide_him()
    {
        (Game.IsTryHeroTutorial, Game.IsZombieMode, Game.IsPWTutorial) = (true, true, true);
        ReadHeroes();
        Load("zombie_scene", () => PWTutorialGameManager.Instance is { mainPlayer: not null });
        var me = Scene.mainPlayer!.Node;
        var toy = Content.Get<Template>("Toy")!.Make().Get<Toy>()!;
        toy.Node.WorldPosition = me.WorldPosition - new System.Numerics.Vector2(0.3f, 0.9f);
        App.Advance(0.02f);
        Assert.InRange(toy.Node.WorldPosition.Y - toy.Look.SortBelow, me.WorldPosition.Y + 0.1f, me.WorldPosition.Y + 1);
    }

    void Enter(string scene, string journal)
    {
        ReadHeroes();
        Game.IsPWTutorial = true;
        Open(scene, () => PWTutorialGameManager.Instance is { mainPlayer: not null }, journal);
    }
}
