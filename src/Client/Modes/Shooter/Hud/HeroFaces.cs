using Protocol.Rooms;

namespace Client;

/// <summary>The portraits of heroes.</summary>
static class HeroFaces
{
    const string kAnybody = "ROCCO";

    public static Sprite? Of(Actor? player) =>
        Content.Get<Sprite>(player.GetHeroData()?.GetPlayerHero()?.GetAvatarImage() ?? kAnybody) ?? Content.Get<Sprite>(kAnybody);
}
