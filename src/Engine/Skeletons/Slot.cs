namespace Engine;

/// <summary>A slot of a figure that shows a part, or one of the tones in which a slot can be dyed.</summary>
public class Slot
{
    readonly Skeleton mOwner;
    readonly int mIndex;
    readonly string mTone;
    Color mTint = Color.White;

    internal Slot(Skeleton owner, int index, string name, string tone)
    {
        mOwner = owner;
        mIndex = index;
        Name = name;
        mTone = tone;
    }

    public string Name { get; }

    /// <summary>Name of the part that the slot shows. A playing clip may replace it.</summary>
    public string Part
    {
        get => mOwner.PoseNow.Parts[mIndex];
        set => mOwner.SetPart(mIndex, value);
    }

    /// <summary>Colour that is multiplied with the slot's image. In a slot that stands for a tone, sets that tone for the whole figure.</summary>
    public Color Tint
    {
        get => mTint;
        set
        {
            mTint = value;
            if (mTone != "") mOwner.Tone(mTone, value);
        }
    }
}
