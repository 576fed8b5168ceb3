namespace Client;

/// <summary>With which effect each hero steps onto a stage.</summary>
public sealed class HeroEffectData
{
    public List<EffectData> HeroEffects = [];

    public Template? IntroOf(string baseId) => HeroEffects.Find(effect => effect.heroId == baseId)?.storeIntroEffect;

    /// <summary>The same cry as this hero utters it.</summary>
    public Sound? CryOf(string? baseId, string clip) =>
        Content.Get<Sound>(clip.Replace("_Middle_", $"_{HeroEffects.Find(effect => effect.heroId == baseId)?.voice ?? "Middle"}_"));
}
