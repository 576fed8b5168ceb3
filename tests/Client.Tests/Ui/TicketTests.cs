using Engine;

namespace Client.Tests;

public sealed class TicketTests : IDisposable
{
    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData("ShortId", "Role")]
    [InlineData("ShortId", "Kills")]
    [InlineData("Rejoined", "Score")]
    public void The_friend_request_button_covers_nothing_on_a_result_card(string upperLine, string lowerLine)
    {
        var ticket = Content.Get<Template>("PlayerTicket")!.Make();
        var lines = ticket.Find("Words")!.Children.Where(line => line.Name != "Name").ToArray();
        foreach (var line in lines) line.Active = line.Name == upperLine || line.Name == lowerLine;
        App.Advance(1);
        var shown = lines.Where(line => line.Active).ToArray();
        Assert.Equal(2, shown.Length);
        Assert.All(shown, line => Assert.False(line.Rect!.Box.Overlaps(ticket.Find("Friend")!.Rect!.Box)));
        Assert.False(shown[0].Rect!.Box.Overlaps(shown[1].Rect!.Box));
    }

    [Theory]
    [InlineData(8, 3)]
    [InlineData(10, 4)]
    [InlineData(12, 3)]
    [InlineData(16, 4)]
    public void No_result_card_is_alone_in_the_last_row(int players, int columns)
    {
        var template = Content.Get<Template>("BoxOfficeRack")!;
        // The rack changes the size of its parent. Any node with a size can be the parent.
        var board = template.Make();
        board.Rect!.Size = new(1490, 556);
        var rack = template.Make(board);
        Assert.Equal(columns, rack.Get<TicketRack>()!.Fit(players));
        // The stars of the outer cards extend beyond the board, so the list has to be wider.
        Assert.True(rack.Find("List")!.Rect!.Box.X < board.Rect.Box.X);
    }
}
