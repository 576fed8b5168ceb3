namespace Client;

/// <summary>The entrance effects and voices of all heroes.</summary>
public sealed class HeroEffectData
{
    public List<EffectData> HeroEffects = [];

    public Template? IntroOf(string baseId) => HeroEffects.Find(effect => effect.heroId == baseId)?.storeIntroEffect;

    /// <summary>The sound of a shout in the hero's voice.</summary>
    /// <param name="clip">Name of the same shout in the middle voice.</param>
    public Sound? ShoutOf(string? baseId, string clip)
    {
        string voice = HeroEffects.Find(effect => effect.heroId == baseId)?.voice ?? "Middle";
        return Content.Get<Sound>(clip.Replace("_Middle_", $"_{voice}_"));
    }
}
