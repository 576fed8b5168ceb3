namespace Client;

/// <summary>With which effect each hero steps onto a stage.</summary>
public sealed class HeroEffectData
{
    public List<EffectData> HeroEffects = [];

    public Template? IntroOf(string baseId) => HeroEffects.Find(effect => effect.heroId == baseId)?.storeIntroEffect;
}
