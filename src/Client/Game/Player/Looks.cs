using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Finds the colours, heroes and skins of players, and the names of what they wear.</summary>
public static class Looks
{
    const string kFree = "free";

    extension(GameManager game)
    {
        Avatar? MyAvatar => game.GetMyProfile().Avatar;

        public ColorInfo? GetColorInfo(int colorId)
        {
            var colors = game.GameObjectData.Colors;
            return colors.Find(color => color.Id == colorId) ?? colors.FirstOrDefault();
        }
        public Color GetColor(int colorId) => game.GetColorInfo(colorId)?.Color ?? Color.White;
        public ColorInfo? GetCurrAvatarColor() => game.GetColorInfo(game.MyAvatar?.Color ?? 0);
        public ColorInfo? GetInGameAvatarColor() =>
            game.GameData.GetMyPlayer()?.Avatar is { } avatar ? game.GetColorInfo(avatar.Color) : game.GetCurrAvatarColor();

        /// <summary>
        /// The colour by which others recognise a player: the player's own colour, or the colour of the team. The player is given as a Player in a classic
        /// room, and as an Actor in an actor-component room.
        /// </summary>
        public Color GetColorOf(Player? player, Actor? actor)
        {
            if (player != null) return ClassicFigure.ColorOf(player);
            if (string.IsNullOrEmpty(actor.PlayerIds()?.SquadId)) return game.GetColor(actor.Avatar()?.Color ?? 0);
            return MatchFamilies.Current?.ColorOf(actor) ?? Color.White;
        }

        /// <summary>The hero of a player, who is given as a Player in a classic room, and as an Actor in an actor-component room.</summary>
        public IPlayerHero? GetHeroConfig(Player? player, Actor? actor)
        {
            var (heroId, skinId) = game.GetHeroAndSkinIds(player, actor);
            return game.HeroManager?.BuildPlayerHero(heroId, skinId, player?.PlayerGame?.ToSGPlayerGame(player.Id));
        }

        /// <summary>Shows the icon of a player's hero.</summary>
        public void ShowHeroOf(Player? player, Actor? actor, Image icon)
        {
            string heroId = game.GetHeroAndSkinIds(player, actor).HeroId ?? "";
            if (game.HeroManager?.BuildHeroConfigWithHeroId(heroId) is { } hero) IconManager.Instance.SetHeroIcon(icon, hero.HeroName, isProfile: true);
        }

        /// <summary>The hero that a player has in the current room; null for players who aren't in it.</summary>
        public IPlayerHero? HeroInRoom(string playerId) => ClassicLooks.HeroOf(game.GameData.Game?.FindPlayer(playerId))
            ?? game.GameData.State.GetActorPlayerSEId(playerId)?.GetHeroData()?.GetPlayerHero();

        public (string? HeroId, string SkinId) GetHeroAndSkinIds(Player? player, Actor? actor)
        {
            if (player != null) return (player.Hero?.heroAvatarId, "");
            var hero = actor.GetHeroData();
            return (hero?.heroAvatarId, hero?.heroSkinId ?? "");
        }

        /// <summary>Name of the item from this tab that the player wears.</summary>
        public string GetUserCustomizationDetail(CustomizationTab tab)
        {
            if (game.MyAvatar is not { } avatar) return "";
            string? name = tab switch
            {
                CustomizationTab.Color => game.GetColorInfo(avatar.Color)?.Name,
                CustomizationTab.Hat => avatar.IsHatEquipped() ? game.GameObjectData.CustomizationData.GetPart(avatar.Hat)?.ActualDisplayName : null,
                CustomizationTab.Pet => game.PlayerPetManager?.GetPet(avatar.Pet)?.Name,
                CustomizationTab.Skin => avatar.IsHeroEquipped()
                    ? game.HeroManager?.BuildPlayerHero(avatar.HeroId, skinId: "", game.HeroManager.ItemInventory)?.Configuration.HeroName
                    : null,
                _ => "",
            };
            return name ?? QZ_UI_Screen_Strings.NONE;
        }

        public bool HasDefaultAvatarCustomization(string itemType) => game.MyAvatar is { } avatar && itemType switch
        {
            StoreItemType.Hat => !avatar.IsHatEquipped(),
            StoreItemType.Skin => !avatar.IsHeroEquipped(),
            _ => false,
        };

        public bool HasDefaultAvatar() => game.HasDefaultHat() && game.HasDefaultSkin();
        public bool HasDefaultHat() => game.HasDefaultAvatarCustomization(StoreItemType.Hat);
        public bool HasDefaultSkin() => game.HasDefaultAvatarCustomization(StoreItemType.Skin);
        public bool HasDefaultOrFreeHat() => game.HasDefaultHat() || IsFree(game.MyAvatar?.Hat);
        public bool HasDefaultOrFreeSkin() => game.HasDefaultSkin() || IsFree(game.MyAvatar?.HeroId);

        /// <summary>
        /// The hero that other players see in classic rooms: the one whose look the player wears, or else the player's current hero. In actor-component rooms,
        /// they always see the current hero.
        /// </summary>
        public IPlayerHero? HeroSeenByOthers
        {
            get
            {
                IPlayerHero? skin = game.MyAvatar is { } avatar && avatar.IsHeroEquipped() ? avatar.GetPlayerHero() : null;
                return skin ?? game.CurrentHero;
            }
        }

        public void SetInitialPlayerAvatar(Skeleton spineGraphic, string animKey, bool loop)
        {
            if (game.HeroSeenByOthers is { } hero) AvatarManager.Instance.ShowHero(hero, spineGraphic, animKey, loop).Forget();
            else game.GameAnimatorController.Animate(spineGraphic, trackIndex: 0, animKey, loop);
        }
    }

    static bool IsFree(string? itemId) => Store.GetStoreItemById(itemId ?? "")?.Rarity == kFree;
}
