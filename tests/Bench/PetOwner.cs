using System.Numerics;
using Client;
using Engine;

namespace Bench;

/// <summary>A figure that walks in circles in a lobby, so that its pet never rests.</summary>
sealed class PetOwner : Component, IPetOwner
{
    /// <summary>Number of figures, spread evenly over the circle.</summary>
    internal const int kCount = 16;
    const int kBreeds = 8;
    const float kRadiusX = 7, kRadiusY = 2.5f, kRadiansPerSecond = 0.5f;

    static readonly string[] sHeroes = ["zuzu", "don", "spritz", "snorri", "rocco", "purla", "paprika", "mungo"];

    Vector2 mMiddle;
    float mAngle;

    public string PlayerId { get; private set; } = "";
    public string? PetId { get; private set; }
    public bool IsMe => false;
    public bool Lives => true;
    public bool ShowsPet => true;
    public bool IsPetDoingTask => false;
    public bool IsLeaving => false;

    internal static void Add(Node beside, int number)
    {
        var owner = new Node("Owner", beside.Parent) { Layer = beside.Layer }.Add<PetOwner>();
        owner.PlayerId = $"owner-{number}";
        owner.PetId = $"IGP-{number % kBreeds + 1:D3}";
        owner.mMiddle = beside.Position;
        owner.mAngle = MathF.Tau * number / kCount;
        var figure = owner.Node.Add<Skeleton>();
        figure.Data = Content.Get<SkeletonData>("figure");
        figure.Skin = sHeroes[number % sHeroes.Length] + "_primary";
        figure.StartClip = "walk_primary";
        figure.SortLayer = "Characters";
        owner.OnFrame(); // moves the figure to its place, where the pet appears
        PetController.AddPet(owner, size: 1);
    }

    protected override void OnFrame()
    {
        mAngle += kRadiansPerSecond * Clock.Delta;
        Node.Position = mMiddle + new Vector2(kRadiusX * MathF.Cos(mAngle), kRadiusY * MathF.Sin(mAngle));
    }
}
