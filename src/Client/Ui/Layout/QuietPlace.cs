namespace Client;

/// <summary>Lays a banner where it hides no words, buttons and faces of what is in front, as near as it can to the middle of the upper edge.</summary>
public sealed class QuietPlace : Component
{
    const float kEdge = 8, kLowest = 780, kDown = 16, kAcross = 40, kAside = 0.5f, kHides = 10000, kHidesFace = 30000, kCrosses = 3000;

    /// <summary>A new screen may move and fill until it comes to rest.</summary>
    const float kSettles = 2, kLooksEvery = 0.25f, kMoves = 0.2f;

    (string Scene, PopUp? Screen) mOver;
    double mSettledAt;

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
        Rect.Position = Find();
    }

    protected override void OnDisabled() => Unschedule(StepAside);

    protected override void OnFrame()
    {
        if (Front == mOver) return;
        LookAround();
        Move();
    }

    void LookAround()
    {
        mOver = Front;
        mSettledAt = Clock.AppNow + kSettles;
        Unschedule(StepAside);
        Schedule(StepAside, kLooksEvery, kLooksEvery);
    }

    void StepAside()
    {
        if (Clock.AppNow > mSettledAt && !MayWalk) Unschedule(StepAside);
        if (Things().Any(thing => HiddenShare(thing, Rect.Box) > 0)) Move();
    }

    void Move()
    {
        var place = Find();
        Rect.SlideTo(place.X, place.Y, kMoves);
    }

    Vector2 Find()
    {
        var size = Rect.Size;
        var things = Things().ToArray();
        var heroes = InUse<HomeHero>().Select(hero => (hero.Face, hero.Body)).ToArray();
        var best = (Price: float.MaxValue, Place: Vector2.Zero);
        float side = MathF.Floor(Math.Max(0, (Screen.Size.X - size.X) / 2 - kEdge) / kAcross) * kAcross;
        for (float down = kEdge; down <= kLowest; down += kDown)
        {
            for (float aside = -side; aside <= side; aside += kAcross)
            {
                var box = new Box((Screen.Size.X - size.X) / 2 + aside, Screen.Size.Y - down - size.Y, size.X, size.Y);
                float price = down + kAside * Math.Abs(aside)
                    + heroes.Sum(hero => kHidesFace * HiddenShare(hero.Face, box) + kCrosses * HiddenShare(hero.Body, box));
                for (int i = 0; i < things.Length && price < best.Price; i++) price += kHides * HiddenShare(things[i], box);
                if (price < best.Price) best = (price, new(aside, -down));
            }
        }
        return best.Place;
    }

    /// <summary>What the player reads, taps and looks at.</summary>
    IEnumerable<Box> Things() => InUse<Graphic>()
        .Where(thing => thing is Label { Text.Length: > 0 } or Button { Alpha: > 0 } or InputField or Toggle)
        .Where(thing => thing.Node.Rect != null && thing.Node.GetAbove<FadeGroup>() is not { Alpha: <= 0 } && thing.Node.GetAbove<QZPopUpManager>() == null)
        .Select(BoxOf)
        .Concat(InUse<RewardCard>().Select(present => present.Rect.Box))
        .Concat(InUse<CoversArrows>().Select(bar => bar.Rect.Box))
        .Concat(InUse<HomeHero>().Select(hero => hero.Face))
        .Concat(Scenes.FindAll<QuietPlace>().Where(other => other != this).Select(other => other.Rect.Box))
        .Concat(MyPlace is { } mine && Camera.Main is { } camera ? [Seen(mine, camera)] : []);

    /// <summary>In the screen in front, and behind it down to the first that fills the window; where none does, in the lobby itself, too.</summary>
    static T[] InUse<T>() where T : class
    {
        List<T> found = [];
        for (int i = 0; UIManager.Instance.GetScreen(i) is { } screen; i++)
        {
            found.AddRange(screen.Node.GetAllBelow<T>());
            if (Array.Exists(screen.Node.GetAllBelow<Graphic>(), TakesAllTaps)) return [.. found];
        }
        return Scenes.FindAll<T>();
    }

    static bool TakesAllTaps(Graphic picture) => picture is { Touchable: true, Node.Rect.Box: var box }
        && box.X <= 0 && box.Y <= 0 && box.X + box.Width >= Screen.Size.X && box.Y + box.Height >= Screen.Size.Y;

    static Box Seen(Box place, Camera camera)
    {
        var low = camera.ToScreen(new(place.X, place.Y));
        var high = camera.ToScreen(new(place.X + place.Width, place.Y + place.Height));
        return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    /// <summary>A title has more room than its words take.</summary>
    static Box BoxOf(Graphic thing)
    {
        var box = thing.Rect.Box;
        if (thing is not Label label || label.Rect.Size.X <= 0) return box;
        float free = box.Width * Math.Max(0, 1 - label.WantedWidth / label.Rect.Size.X);
        float before = label.Align switch
        {
            Align.TopLeft or Align.Left or Align.BottomLeft => 0,
            Align.TopRight or Align.Right or Align.BottomRight => free,
            _ => free / 2,
        };
        return new(box.X + before, box.Y, box.Width - free, box.Height);
    }

    static float HiddenShare(Box thing, Box by) => thing.AreaWith(by) is > 0 and var hidden ? hidden / (thing.Width * thing.Height) : 0;
}
