namespace Rules;

/// <summary>The first lesson in a fight.</summary>
/// <param name="HealthAtStep">Share of his health that the pupil has when he learns to mend it.</param>
/// <param name="SuperAtGrenade">Share of the super weapon's charge that he is given.</param>
[Table("tutorial")]
public sealed record TutorialRules(int BossHealth, float HealthAtStep, float SuperAtGrenade);
