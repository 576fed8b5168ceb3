namespace Client;

/// <summary>Moves a banner to where it hides the least text, buttons and faces, as close as possible to the middle of the upper edge.</summary>
public sealed class QuietPlace : Component
{
    /// <summary>Margin, range and steps of the search for a position, in canvas units.</summary>
    const float kMargin = 8, kMaxDown = 780, kStepDown = 16, kStepAside = 40;

    /// <summary>Each position has a price for its distance and for what it covers. The banner takes the cheapest one.</summary>
    const float kAsidePrice = 0.5f, kCoverPrice = 10000, kCoverFacePrice = 30000, kCoverHeroPrice = 3000;

    /// <summary>A banner that is already shown steps aside only if that lowers its price by more than this.</summary>
    const float kMinGain = 1000;

    const float kCheckInterval = 0.25f, kMoveTime = 0.2f, kResizeDelay = 0.1f;

    (string Scene, PopUp? Screen) mLastFront;
    /// <summary>Everything that the last search has found.</summary>
    List<Thing> mFound = [];

    /// <summary>What the banner avoids now: everything in <see cref="mFound"/>, but in the regular check without the graphics that are moving.</summary>
    List<Thing> mObstacles = [];

    static GameManager Game => GameManager.GetInstance();
    static (string Scene, PopUp? Screen) Front => (Scenes.Active, UIManager.Instance.GetTopScreen());

    /// <summary>True if no screen is open, so that the player can walk around in a lobby.</summary>
    bool MayWalk => mLastFront.Screen is null;

    /// <summary>Area of the player's own figure in the world; null if it may be hidden. In a shooter match it must stay visible even behind screens.</summary>
    Box? MyArea
    {
        get
        {
            if (MatchFamilies.Current?.MyPlace is { } areaInMatch) return areaInMatch;
            if (!MayWalk) return null;
            return Game.GetMyPlayerController()?.Place ?? Game.GetMyClassicFigure()?.NameLabel.Bounds;
        }
    }

    /// <summary>Moves the banner to the best position at once.</summary>
    public void MoveToBestPosition()
    {
        Tween.StopAll(Node);
        LookAround();
        Rect.Position = FindBestPosition().Position;
    }

    protected override void OnEnabled()
    {
        Schedule(StepAside, kCheckInterval, kCheckInterval);
        Screen.Resized += MoveSoon;
    }

    protected override void OnDisabled()
    {
        Unschedule(StepAside);
        Screen.Resized -= MoveSoon;
    }

    /// <summary>Called when the size of the window changes. Waits until everything else has its new position.</summary>
    void MoveSoon()
    {
        Unschedule(MoveToBestPosition);
        Schedule(MoveToBestPosition, after: kResizeDelay);
    }

    protected override void OnFrame()
    {
        if (Front == mLastFront) return;
        LookAround();
        Move();
    }

    void LookAround()
    {
        mLastFront = Front;
        mFound = FindThings();
        mObstacles = mFound;
    }

    void StepAside()
    {
        var foundBefore = mFound;
        mFound = FindThings();
        // Moving graphics don't count, since they won't stay behind the banner for long.
        mObstacles = mFound.FindAll(thing => thing.Graphic is null || foundBefore.Exists(thing.HasStayedSince));
        Move();
    }

    void Move()
    {
        var (price, position) = FindBestPosition();
        if (PriceOf(Rect.Box) > price + kMinGain) Rect.SlideTo(position.X, position.Y, kMoveTime);
    }

    /// <summary>Finds the position with the lowest price, relative to the middle of the upper edge.</summary>
    (float Price, Vector2 Position) FindBestPosition()
    {
        var size = Rect.Size;
        var best = (Price: float.MaxValue, Position: Vector2.Zero);
        float middleX = (Screen.Size.X - size.X) / 2;
        float spaceAside = Math.Max(0, middleX - kMargin);
        float maxAside = MathF.Floor(spaceAside / kStepAside) * kStepAside;
        for (float down = kMargin; down <= kMaxDown; down += kStepDown)
        {
            for (float aside = -maxAside; aside <= maxAside; aside += kStepAside)
            {
                var box = new Box(middleX + aside, Screen.Size.Y - down - size.Y, size.X, size.Y);
                float price = PriceOf(box, best.Price);
                if (price < best.Price) best = (price, new(aside, -down));
            }
        }
        return best;
    }

    /// <param name="limit">Price from which the box is too expensive anyway. Once the sum reaches it, the remaining obstacles are left out.</param>
    float PriceOf(Box box, float limit = float.MaxValue)
    {
        float distanceDown = Screen.Size.Y - box.Y - box.Height;
        float distanceAside = Math.Abs(box.Center.X - Screen.Size.X / 2);
        float price = distanceDown + kAsidePrice * distanceAside;
        foreach (var thing in mObstacles)
        {
            if (price >= limit) break;
            price += thing.Price * thing.Box.AreaWith(box) / thing.Area;
        }
        return price;
    }

    /// <summary>Finds everything that the player reads, taps or looks at.</summary>
    List<Thing> FindThings()
    {
        var seen = ScreenItem.Now();
        // Leaves out this banner and whatever else the popup manager shows itself.
        seen.RemoveAll(item => item.Graphic.Node.GetAbove<QZPopUpManager>() != null);
        List<Thing> things = [];
        foreach (var item in seen)
        {
            float price = item.IsFace ? kCoverFacePrice : kCoverPrice;
            things.Add(new(item.Box, price, item.Graphic));
        }
        things.AddRange(PanelsWith<RewardCard>(seen));
        things.AddRange(PanelsWith<CoversArrows>(seen));
        var heroes = seen.Select(item => item.Graphic.Node.GetAbove<HomeHero>()).OfType<HomeHero>().Distinct();
        things.AddRange(heroes.Select(hero => new Thing(hero.Body, kCoverHeroPrice)));
        var otherBanners = Scenes.FindAll<QuietPlace>().Where(other => other != this);
        things.AddRange(otherBanners.Select(other => new Thing(other.Rect.Box, kCoverPrice)));
        if (MyArea is { } ownArea && Camera.Main is { } camera) things.Add(new(camera.BoxOnScreen(ownArea), kCoverPrice));
        return things;
    }

    /// <summary>Finds the panels whose whole area should stay visible, including the images beside their texts.</summary>
    static IEnumerable<Thing> PanelsWith<T>(List<ScreenItem> seen) where T : Component
    {
        var panels = seen.Select(item => item.Graphic.Node.GetAbove<T>()).OfType<T>().Distinct();
        return panels.Select(panel => new Thing(panel.Rect.Box, kCoverPrice));
    }

    /// <param name="Price">Price of covering the thing completely.</param>
    /// <param name="Graphic">Null for things that the banner avoids even while they move.</param>
    readonly record struct Thing(Box Box, float Price, Graphic? Graphic = null)
    {
        /// <summary>Distance that a figure may move and still count as standing, since its breathing moves it a little.</summary>
        const float kBreathingDistance = 12;

        public float Area => Math.Max(1, Box.Width * Box.Height);

        public bool HasStayedSince(Thing before) => before.Graphic == Graphic && Vector2.Distance(before.Box.Center, Box.Center) < kBreathingDistance;
    }
}
