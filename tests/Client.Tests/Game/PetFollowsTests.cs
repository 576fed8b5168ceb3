/*
 * Lets PetController move a pet whose owner is set by hand, and checks where the pet ends up. The
 * constructor puts a PetManager into the GameManager before a pet is added. Each test changes the
 * nested Owner, advances the game so that the pet can react, and then compares positions in the
 * world.
 */
using System.Numerics;
using Engine;
using Tarsel;

namespace Client.Tests;

public sealed class PetFollowsTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public PetFollowsTests()
    {
        LocalStorage.InitializeProvider();
        var config = new PetConfigData();
        config.Load();
        GameManager.GetInstance().PlayerPetManager = new PetManager(config);
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// In the open, the pet keeps a distance of 1 to 1.7; behind a bush it must come within 0.4.
    /// </summary>
    [Theory]
    [InlineData(false, 1, 1.7f)]
    [InlineData(true, 0, 0.4f)]
    public void The_pet_of_a_player_behind_a_bush_stays_close(bool isBehindHiding, float nearest, float farthest)
    {
        var owner = new Node("Owner").Add<Owner>();
        owner.IsBehindHiding = isBehindHiding;
        var pet = PetController.AddPet(owner, size: 0.5f);
        owner.Node.Position = new(3, 0);
        App.Advance(4);
        Assert.InRange(Vector2.Distance(pet.Node.WorldPosition, owner.Node.WorldPosition), nearest, farthest);
    }

    [Fact]
    public void A_pet_doing_a_task_stays_there_while_its_owner_walks_away()
    {
        var owner = new Node("Owner").Add<Owner>();
        var pet = PetController.AddPet(owner, size: 0.5f);
        App.Advance(1);
        var taskPlace = pet.Node.WorldPosition;
        owner.IsPetDoingTask = true;
        // Hides the pet for a moment. Without a task, it would then appear beside its owner.
        owner.ShowsPet = false;
        // Moves the owner while the pet is hidden, so that a wrong new place would be far from the
        // task.
        owner.Node.Position = new(9, 0);
        App.Advance(1);
        owner.ShowsPet = true;
        App.Advance(1);
        // Compares for equality, since the pet may not move at all.
        Assert.Equal(taskPlace, pet.Node.WorldPosition);
    }

    [Fact]
    public void A_pet_stays_beside_the_body_of_its_owner_and_does_not_follow_the_ghost()
    {
        var owner = new Node("Owner").Add<Owner>();
        owner.Lives = false;
        owner.ShowsPet = false;
        // Must differ from (0, 0), which Owner takes as not set and answers with its node's
        // position.
        owner.PetPlace = new(3, 0);
        // So far away that a pet following the ghost would clearly miss the range checked below.
        owner.Node.Position = new(-1000, -1000);
        var pet = PetController.AddPet(owner, size: 0.5f);
        App.Advance(1);
        // A pet that appears again takes its place anew. That must be beside the body, not beside the ghost.
        owner.ShowsPet = true;
        App.Advance(1);
        Assert.InRange(Vector2.Distance(pet.Node.WorldPosition, owner.PetPlace), 1, 1.7f);
    }

    /// <summary>
    /// By default the owner is alive, in the open and shows its pet, so a test sets only what
    /// differs.
    /// </summary>
    sealed class Owner : Component, IPetOwner
    {
        public string PlayerId => "somebody";
        public bool IsMe => false;
        public string? PetId => "IGP-002";
        public bool Lives { get; set; } = true;

        /// <summary>The owner's position, unless the test sets another place.</summary>
        public Vector2 PetPlace { get => field == default ? Node.WorldPosition : field; set; }
        public bool ShowsPet { get; set; } = true;
        public bool IsPetDoingTask { get; set; }
        public bool IsLeaving => false;
        public bool IsBehindHiding { get; set; }
    }
}
