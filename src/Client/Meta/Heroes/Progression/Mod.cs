namespace Client;

/// <summary>A stat change that an upgrade makes.</summary>
/// <param name="Element">Describes the kind of change; null if the kind is unknown.</param>
public readonly record struct Mod(ModElement? Element, LinkedMod Link)
{
    public string Header => Element?.Header ?? "";
    public string Description => Element?.Description ?? "";
    public string Property => Element?.Property ?? "";
    public string AppliedToType => Element?.AppliedToType ?? "";
    public string AppliedTo => Link.AppliedTo;
    public float Value => Link.Value;
    public bool IsPercentageType => Element?.ModType == ModType.PercentAdd;
    public bool IsNumberType => Element?.ModType == ModType.Flat;

    /// <summary>The amount as shown to the player, such as "+10%" or "+2".</summary>
    public string Amount => IsPercentageType ? FormattableString.Invariant($"+{MathF.Round(Value * 100, 2)}%") : FormattableString.Invariant($"+{Value}");
}
