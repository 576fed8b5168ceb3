namespace Rules;

/// <summary>Rules of the combat tutorial.</summary>
/// <param name="HealthAtStep">Share of their health that players have when they learn to heal.</param>
/// <param name="SuperAtGrenade">Share of a full charge that the super weapon has when they learn to throw grenades.</param>
[Table("tutorial")]
public sealed record TutorialRules(int BossHealth, float HealthAtStep, float SuperAtGrenade);
