namespace Engine;

/// <summary>One place of a figure that shows a part, or one of the tones in which a part can be dyed.</summary>
public class Slot
{
    readonly Skeleton mOwner;
    readonly int mIndex;
    readonly string mTone;
    Color mTint = Color.White;

    internal Slot(Skeleton owner, int index, string name, string tone)
    {
        (mOwner, mIndex, Name, mTone) = (owner, index, name, tone);
    }

    public string Name { get; }

    /// <summary>What it shows; clips change it for as long as they play.</summary>
    public string Part
    {
        get => mOwner.PoseNow.Parts[mIndex];
        set => mOwner.SetPart(mIndex, value);
    }

    /// <summary>Multiplies its colours; of a tone: its colour.</summary>
    public Color Tint
    {
        get => mTint;
        set
        {
            mTint = value;
            if (mTone != "") mOwner.Tone(mTone, value);
        }
    }

    internal bool IsTone => mTone != "";
}
