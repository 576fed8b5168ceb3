using System.Reflection;
using Engine;

namespace Client.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Every_screen_cell_object_and_scene_passes_the_content_check()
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
    public void The_HUD_of_a_shooter_match_stops_the_mouse_only_where_it_reacts(string scene)
    {
        using var game = new TestGame();
        Scenes.Load(scene);
        App.Advance(0.02f);
        // A Piece takes touches only through a Touch, and then it is meant to react.
        var touchable = Scenes.FindAll<Graphic>(includeInactive: true).Where(part => part is { Touchable: true, Node.Rect: not null } and not Piece);
        List<string> blocking = [];
        foreach (var part in touchable)
        {
            List<Node> path = [.. WithParents(part.Node)];
            bool isOnScreenThatOpens = path[^1].Name is "Panels" or "Popups";
            if (!isOnScreenThatOpens && !path.Exists(IsAllowedInTheWay)) blocking.Add(string.Join(" in ", path.Select(node => node.Name)));
        }
        Assert.Empty(blocking);

        static IEnumerable<Node> WithParents(Node? node)
        {
            for (; node is not null; node = node.Parent) yield return node;
        }

        // Whether the node reacts to the mouse or lets it through.
        static bool IsAllowedInTheWay(Node node)
        {
            var ownComponents = node.GetAllBelow<Component>(includeInactive: true).Where(component => component.Node == node);
            return ownComponents.Any(component => PassesMouseOn(component) || AnswersMouse(component));
        }

        static bool PassesMouseOn(Component component) => component is LetsMouseThrough or OnlyTouch or FadeGroup { Touchable: false };
    }

    static readonly string[] sMouseMethods = ["OnPointerDown", "OnPointerClick", "OnDragStart", "OnDrag"];

    /// <summary>Whether the component overrides one of the methods that are called for the mouse.</summary>
    static bool AnswersMouse(Component component) => Array.Exists(sMouseMethods, name =>
    {
        var method = component.GetType().GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic)!;
        return method.DeclaringType != typeof(Component);
    });

    [Fact]
    public void Every_rarity_has_its_colours_in_every_table()
    {
        using var game = new TestGame();
        var tables = IconManager.Instance.Tables;
        var rarities = Enum.GetNames<ItemRarity>().Select(name => name.ToLowerInvariant()).ToArray();
        AssertComplete(tables.SpinnerRairtyColors.Select(row => row.ItemRarity));
        AssertComplete(tables.RairtyColors.Select(row => row.ItemRarity));
        AssertComplete(tables.QuorrelRairtyColors.Select(row => row.ItemRarity));
        AssertComplete(tables.HeroCardRairtyColors.Select(row => row.ItemRarity));
        AssertComplete(tables.HeroCardRairtyColorsRoleReveal.Select(row => row.ItemRarity));

        // Each rarity must be there exactly once, in any order.
        void AssertComplete(IEnumerable<string> table) => Assert.Equal(rarities.Order(), table.Order());
    }
}
