using Protocol.Rooms;

namespace Client;

/// <summary>The portraits of heroes.</summary>
static class HeroFaces
{
    const string kDefaultHero = "ROCCO";

    public static Sprite? Of(Actor? player) => Content.Get<Sprite>(ImageOf(player)) ?? Content.Get<Sprite>(kDefaultHero);

    /// <summary>Image of the hero from head to foot, or the portrait if there is no such image.</summary>
    public static Sprite? WholeOf(Actor? player) => Content.Get<Sprite>($"{ImageOf(player)}_full") ?? Of(player);

    static string ImageOf(Actor? player) => player.GetHeroData()?.GetPlayerHero()?.GetAvatarImage() ?? kDefaultHero;
}
