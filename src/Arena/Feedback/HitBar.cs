using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Shows numbers that fly up where a character was hit.</summary>
public class HitBar : Component
{
    const int kMaxNumbers = 6, kTopOrder = 5;
    const float kLifetime = 0.75f, kAddUpTime = 0.3f, kRiseHeight = 1.3f, kNormalSize = 10, kQuietSize = 5.5f, kQuietAlpha = 0.75f;
    /// <summary>Seconds for which a number is larger after a hit.</summary>
    const float kPunchTime = 0.12f;

    sealed class Number
    {
        public required Label Label;
        public int Amount;
        public double Born, Hit;
        public bool IsQuiet;
        public Vector2 At;
    }

    readonly List<Number> mNumbers = [];

    /// <summary>Shows an amount. Amounts of the same colour that follow quickly are added up.</summary>
    /// <param name="size">Font size. Numbers larger than normal are drawn above the others.</param>
    public void Show(int amount, Vector2 at, Color color, float size = kNormalSize) => Show(amount, at, color, size, isQuiet: false);

    /// <summary>Shows an amount small and pale, since it doesn't concern the player.</summary>
    public void ShowQuietly(int amount, Vector2 at, Color color) => Show(amount, at, color, kQuietSize, isQuiet: true);

    void Show(int amount, Vector2 at, Color color, float size, bool isQuiet)
    {
        var number = FindRecent(color);
        if (number is null)
        {
            number = TakeUnusedOrOldest();
            number.Amount = 0;
            number.Born = Clock.Now;
            // Left of the place, on it or right of it, so that numbers don't cover each other.
            var column = mNumbers.IndexOf(number) % 3 - 1;
            number.At = at + new Vector2(column * 0.35f, 0);
            number.Label.Node.Active = true;
        }
        number.Amount += amount;
        number.Hit = Clock.Now;
        number.Label.Text = number.Amount.ToString(System.Globalization.CultureInfo.InvariantCulture);
        number.Label.Color = color;
        number.Label.Size = size;
        number.Label.SortOrder = size > kNormalSize ? kTopOrder : 0;
        number.IsQuiet = isQuiet;
        Place(number);
    }

    protected override void OnFrame()
    {
        foreach (var number in mNumbers)
            if (number.Label.Node.Active) Place(number);
    }

    protected override void OnDestroyed()
    {
        foreach (var number in mNumbers) number.Label.Node.Destroy();
    }

    Number? FindRecent(Color color)
    {
        foreach (var number in mNumbers)
            if (number.Label.Node.Active && Clock.Now - number.Hit < kAddUpTime && SameHue(number.Label.Color, color)) return number;
        return null;
    }

    Number TakeUnusedOrOldest()
    {
        foreach (var number in mNumbers)
            if (!number.Label.Node.Active) return number;
        if (mNumbers.Count >= kMaxNumbers) return mNumbers.MinBy(n => n.Born)!;
        // The label has no parent, so that it doesn't move with the figure.
        var label = new Node("Hit").Add<Label>();
        label.Style = "overhead";
        label.Size = kNormalSize;
        label.SortLayer = "Top";
        label.Align = Align.Center;
        // Without this, the check for covered texts and buttons would report the number.
        label.Node.Add<MayCover>().Why = "It flies off at once";
        var made = new Number { Label = label };
        mNumbers.Add(made);
        return made;
    }

    static void Place(Number number)
    {
        // The age is a share of the lifetime.
        var age = (float)(Clock.Now - number.Born) / kLifetime;
        if (age >= 1)
        {
            number.Label.Node.Active = false;
            return;
        }
        // The number rises quickly at first, then more and more slowly.
        var risen = 1 - (1 - age) * (1 - age);
        number.Label.Node.WorldPosition = number.At + new Vector2(0, risen * kRiseHeight);
        var punch = number.IsQuiet ? 0 : MathF.Max(0, 1 - (float)(Clock.Now - number.Hit) / kPunchTime);
        number.Label.Node.Scale = Vector2.One * (1 + 0.5f * punch);
        var alpha = number.IsQuiet ? kQuietAlpha : 1;
        // The number fades out at the end.
        if (age >= 0.7f) alpha *= (1 - age) / 0.3f;
        number.Label.Alpha = alpha;
    }

    static bool SameHue(Color a, Color b) => a.R == b.R && a.G == b.G && a.B == b.B;
}
