using Client;

namespace Quorrels.AI;

/// <summary>Compares the character's health, in percent, with a value. Fails if the character is knocked out or a ghost.</summary>
public sealed class ConditionalHealthCheck : ConditionalAboutPlayer
{
    public ComparisonModes comparison;
    public SharedVariable<float> HealthValue = new();

    public enum ComparisonModes { StrictlyLowerThan, LowerThan, Equals, GreaterThan, StrictlyGreaterThan }

    public static bool Compare(float percent, ComparisonModes comparison, float value) => comparison switch
    {
        ComparisonModes.StrictlyLowerThan => percent < value,
        ComparisonModes.LowerThan => percent <= value,
        ComparisonModes.Equals => (int)percent == value, // 33.3 % equals 33
        ComparisonModes.GreaterThan => percent >= value,
        _ => percent > value,
    };

    protected override bool HoldsFor(PWInputController who) =>
        who.IsInPlay && Compare(100f * who.PlayerHealth.Current / who.PlayerHealth.Maximum, comparison, HealthValue.Value);
}
