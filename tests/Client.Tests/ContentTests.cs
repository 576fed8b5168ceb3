using Engine;

namespace Client.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Every_screen_cell_object_and_scene_is_in_order()
    {
        using var game = new TestGame();
        Assert.Empty(ContentCheck.Run());
    }

    [Fact]
    public void Every_rarity_has_its_colours_in_every_table()
    {
        using var game = new TestGame();
        var tables = IconManager.Instance.Tables;
        var rarities = Enum.GetNames<ItemRarity>().Select(name => name.ToLowerInvariant()).ToArray();
        Assert.All(
            new[]
            {
                tables.SpinnerRairtyColors.Select(row => row.ItemRarity), tables.RairtyColors.Select(row => row.ItemRarity),
                tables.QuorrelRairtyColors.Select(row => row.ItemRarity), tables.HeroCardRairtyColors.Select(row => row.ItemRarity),
                tables.HeroCardRairtyColorsRoleReveal.Select(row => row.ItemRarity),
            },
            table => Assert.Equal(rarities, table.Order(Comparer<string>.Create((a, b) => Array.IndexOf(rarities, a) - Array.IndexOf(rarities, b)))));
    }
}
