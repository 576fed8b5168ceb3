using System.Numerics;
using Client;
using Engine;

namespace Bench;

/// <summary>A figure that walks in circles in a lobby, so that its pet never rests.</summary>
sealed class PetOwner : Component, IPetOwner
{
    internal const int kAll = 16;
    const int kBreeds = 8;
    const float kWidth = 7, kDepth = 2.5f, kRadiansPerSecond = 0.5f;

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
        owner.mAngle = MathF.Tau * number / kAll;
        var figure = owner.Node.Add<Skeleton>();
        figure.Data = Content.Get<SkeletonData>("figure");
        figure.Skin = sHeroes[number % sHeroes.Length] + "_primary";
        figure.StartClip = "walk_primary";
        figure.SortLayer = "Characters";
        owner.OnFrame();
        PetController.AddPet(owner, size: 1);
    }

    protected override void OnFrame()
    {
        mAngle += kRadiansPerSecond * Clock.Delta;
        Node.Position = mMiddle + new Vector2(kWidth * MathF.Cos(mAngle), kDepth * MathF.Sin(mAngle));
    }
}
