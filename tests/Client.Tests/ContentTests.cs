using System.Reflection;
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

    /// <summary>
    /// A part of the HUD that only shows something must let the mouse through. Otherwise it would swallow shots at players behind it. Screens that open over
    /// the fight are exempt.
    /// </summary>
    [Theory]
    [InlineData("py_scene")]
    [InlineData("zombie_scene")]
    [InlineData("QZ_Quorrels")]
    [InlineData("QZ_QuorrelTutorialScene")]
    public void Over_a_fight_only_what_answers_stops_the_mouse(string scene)
    {
        using var game = new TestGame();
        Scenes.Load(scene);
        App.Advance(0.02f);
        var touchable = Scenes.FindAll<Graphic>(inactive: true).Where(part => part is { Touchable: true, Node.Rect: not null } and not Piece);
        var blocking = touchable.Where(part => WithParents(part.Node).Last().Name is not ("Panels" or "Popups") && !WithParents(part.Node).Any(MayStopMouse));
        Assert.Empty(blocking.Select(part => string.Join(" in ", WithParents(part.Node).Select(node => node.Name))));

        static IEnumerable<Node> WithParents(Node? node)
        {
            for (; node is not null; node = node.Parent) yield return node;
        }

        static bool MayStopMouse(Node node) => node.GetAllBelow<Component>(inactive: true).Where(one => one.Node == node).Any(one =>
            one is LetsMouseThrough or OnlyTouch or FadeGroup { Touchable: false }
            || sMouseMethods.Any(call => one.GetType().GetMethod(call, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component)));
    }

    static readonly string[] sMouseMethods = ["OnPointerDown", "OnPointerClick", "OnDragStart", "OnDrag"];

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
