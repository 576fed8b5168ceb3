namespace Client;

/// <summary>A stat: its base value and the modifiers that change it.</summary>
public sealed class Stat(string property, float baseValue)
{
    readonly List<IStatModifier> mModifiers = [];
    bool mIsDirty = true;
    float mValue = baseValue;

    public float BaseValue { get; } = baseValue;
    public string Property { get; } = property;

    public float Value
    {
        get
        {
            if (mIsDirty)
            {
                mValue = Compute();
                mIsDirty = false;
            }
            return mValue;
        }
    }

    public static Stat Default(string property) => new(property, 0);

    public void AddModifier(IStatModifier mod)
    {
        mModifiers.Add(mod);
        mIsDirty = true;
    }

    public void RemoveModifier(IStatModifier mod)
    {
        mModifiers.Remove(mod);
        mIsDirty = true;
    }

    /// <summary>
    /// Applies the modifiers in the order in which they were added. Successive PercentAdd modifiers are added up and applied as one, and so are successive
    /// PercentSubtract modifiers.
    /// </summary>
    float Compute()
    {
        float value = BaseValue;
        // Sum of successive modifiers of the same type, which aren't applied yet.
        float pendingSum = 0;
        for (int i = 0; i < mModifiers.Count; i++)
        {
            var mod = mModifiers[i];
            bool isLastInRow = i + 1 == mModifiers.Count || mModifiers[i + 1].ModType != mod.ModType;
            switch (mod.ModType)
            {
                case ModType.Flat:
                    value += mod.Value;
                    break;
                // Despite its name, PercentSubtract raises the value, too.
                case ModType.PercentAdd or ModType.PercentSubtract:
                    pendingSum += mod.Value;
                    if (isLastInRow)
                    {
                        value *= 1 + pendingSum;
                        pendingSum = 0;
                    }
                    break;
                // PercentMultiplier: 0.2 leaves 80 percent.
                default:
                    value *= 1 - mod.Value;
                    break;
            }
        }
        return value;
    }
}
