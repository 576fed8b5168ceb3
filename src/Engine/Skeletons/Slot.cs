namespace Engine;

/// <summary>A slot of a figure, such as the mouth. It shows one image at a time, which is called a part.</summary>
public class Slot
{
    readonly int mIndex;

    internal Slot(Skeleton owner, int index, string name)
    {
        Owner = owner;
        mIndex = index;
        Name = name;
    }

    public string Name { get; }

    /// <summary>Name of the part that the slot shows. A playing clip may replace it.</summary>
    public string Part
    {
        get => Owner.PoseNow.Parts[mIndex];
        set => Owner.SetPart(mIndex, value);
    }

    /// <summary>Colour that is multiplied with the slot's image.</summary>
    public virtual Color Tint { get; set; } = Color.White;

    private protected Skeleton Owner { get; }
}

/// <summary>One of the tones in which a slot can be dyed. Its tint sets that tone for the whole figure.</summary>
sealed class ToneSlot(Skeleton owner, int index, string name, string tone) : Slot(owner, index, name)
{
    public override Color Tint
    {
        get => base.Tint;
        set
        {
            base.Tint = value;
            Owner.Tone(tone, value);
        }
    }
}
