/*
 * Checks that the JSON of an inbox message is read despite keys in mixed case and a layout number
 * that is written as text.
 */
using Api;
using QZ.UI.Requests;

namespace Client.Tests;

public sealed class InboxTests
{
    [Fact]
    public void The_layout_of_an_inbox_message_is_read_whatever_the_case_of_its_keys()
    {
        var message = new SystemMessageData { Data = new PlayerMessage { DataAsJson = """{"SUBTITLE":"Hello","Bg":{"URL":"a.png"},"layout":"2"}""" } };
        var look = message.customData!;
        Assert.Equal(("Hello", "a.png", 2), (look.SubTitle, look.BackgroundElement?.Url, look.LayoutIndex));
    }
}
