namespace Client;

/// <summary>Lays a banner where it hides no words, buttons and faces of what is in front, as near as it can to the middle of the upper edge.</summary>
public sealed class QuietPlace : Component
{
    const float kEdge = 8, kLowest = 780, kDown = 16, kAcross = 40, kAside = 0.5f, kHides = 10000, kHidesFace = 30000, kCrosses = 3000;

    /// <summary>A tenth of one word.</summary>
    const float kWorthMoving = 1000;

    const float kLooksEvery = 0.25f, kMoves = 0.2f, kSettles = 0.1f;

    (string Scene, PopUp? Screen) mOver;
    List<Thing> mThings = [];

    static GameManager Game => GameManager.GetInstance();
    static (string Scene, PopUp? Screen) Front => (Scenes.Active, UIManager.Instance.GetTopScreen());

    /// <summary>No screen lies over the lobby in which I walk about.</summary>
    bool MayWalk => mOver.Screen is null;

    /// <summary>Where I stand in a lobby; in a match my name, which a fight leaves in sight behind its screens, too.</summary>
    Box? MyPlace => MatchFamilies.Current?.MyPlace ?? (MayWalk ? Game.GetMyPlayerController()?.Place ?? Game.GetMyClassicFigure()?.NameLabel.Bounds : null);

    /// <summary>At once: the banner comes only now.</summary>
    public void Take()
    {
        Tween.StopAll(Node);
        LookAround();
        Rect.Position = Find().Place;
    }

    protected override void OnEnabled()
    {
        Schedule(StepAside, kLooksEvery, kLooksEvery);
        Screen.Resized += TakeSoon;
    }

    protected override void OnDisabled()
    {
        Unschedule(StepAside);
        Screen.Resized -= TakeSoon;
    }

    /// <summary>In another window, as soon as all else has its place there.</summary>
    void TakeSoon()
    {
        Unschedule(Take);
        Schedule(Take, kSettles);
    }

    protected override void OnFrame()
    {
        if (Front == mOver) return;
        LookAround();
        Move();
    }

    void LookAround()
    {
        mOver = Front;
        mThings = Things();
    }

    void StepAside()
    {
        var before = mThings;
        var now = Things();
        // whoever walks on is soon out from under it
        mThings = now.FindAll(thing => thing.Graphic is null || before.Exists(thing.StandsAs));
        Move();
        mThings = now;
    }

    void Move()
    {
        var (price, place) = Find();
        if (PriceOf(Rect.Box) > price + kWorthMoving) Rect.SlideTo(place.X, place.Y, kMoves);
    }

    (float Price, Vector2 Place) Find()
    {
        var size = Rect.Size;
        var best = (Price: float.MaxValue, Place: Vector2.Zero);
        float side = MathF.Floor(Math.Max(0, (Screen.Size.X - size.X) / 2 - kEdge) / kAcross) * kAcross;
        for (float down = kEdge; down <= kLowest; down += kDown)
        {
            for (float aside = -side; aside <= side; aside += kAcross)
            {
                float price = PriceOf(new((Screen.Size.X - size.X) / 2 + aside, Screen.Size.Y - down - size.Y, size.X, size.Y), best.Price);
                if (price < best.Price) best = (price, new(aside, -down));
            }
        }
        return best;
    }

    /// <param name="most">Whatever costs more is not counted to the end.</param>
    float PriceOf(Box box, float most = float.MaxValue)
    {
        float price = Screen.Size.Y - box.Y - box.Height + kAside * Math.Abs(box.Center.X - Screen.Size.X / 2);
        for (int i = 0; i < mThings.Count && price < most; i++) price += mThings[i].Price * mThings[i].Box.AreaWith(box) / mThings[i].Area;
        return price;
    }

    /// <summary>What the player reads, taps and looks at.</summary>
    List<Thing> Things()
    {
        var seen = Watched.Now();
        seen.RemoveAll(thing => thing.Graphic.Node.GetAbove<QZPopUpManager>() != null);
        List<Thing> things = [.. seen.Select(thing => new Thing(thing.Box, thing.IsFace ? kHidesFace : kHides, thing.Graphic))];
        things.AddRange(PanelsWith<RewardCard>(seen).Concat(PanelsWith<CoversArrows>(seen)));
        var heroes = seen.Select(thing => thing.Graphic.Node.GetAbove<HomeHero>()).OfType<HomeHero>().Distinct();
        things.AddRange(heroes.Select(hero => new Thing(hero.Body, kCrosses)));
        things.AddRange(Scenes.FindAll<QuietPlace>().Where(other => other != this).Select(other => new Thing(other.Rect.Box, kHides)));
        if (MyPlace is { } mine && Camera.Main is { } camera) things.Add(new(camera.BoxOnScreen(mine), kHides));
        return things;
    }

    /// <summary>A bar or a card is one thing, with the pictures beside its words.</summary>
    static IEnumerable<Thing> PanelsWith<T>(List<Watched> seen) where T : Component =>
        seen.Select(thing => thing.Graphic.Node.GetAbove<T>()).OfType<T>().Distinct().Select(panel => new Thing(panel.Rect.Box, kHides));

    /// <param name="Price">Of hiding all of it.</param>
    /// <param name="Graphic">Null for what never walks on.</param>
    readonly record struct Thing(Box Box, float Price, Graphic? Graphic = null)
    {
        /// <summary>Who stands still also breathes.</summary>
        const float kBreathes = 12;

        public float Area => Math.Max(1, Box.Width * Box.Height);

        public bool StandsAs(Thing before) => before.Graphic == Graphic && Vector2.Distance(before.Box.Center, Box.Center) < kBreathes;
    }
}
