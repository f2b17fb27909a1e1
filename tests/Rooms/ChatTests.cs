namespace Vostrane.Tests;

/// <summary>What players of a room read of each other.</summary>
public sealed class ChatTests : GameFixture
{
    readonly ChatManager chat;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    public ChatTests()
    {
        Rooms.isMultiplayer = true;
        Ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        chat = ChatManager.Add(Ui.canvasParent);
        for (int i = 0; i < 30; i++)
            Rooms.Chat.ReceiveChat("A", $"line {i}", 7);
    }

    public override void Dispose()
    {
        Rooms.isMultiplayer = false;
        base.Dispose();
    }

    [Fact]
    public void TheWindowHasAllLinesAndBeginsAtTheLatest()
    {
        Hands.Press(Key.Y);
        string[] lines = chat.bigChatTextBox!.Content.Split("<br>");
        Assert.Equal(30, lines.Length);
        for (int i = 0; i < 5; i++)
            Hands.Frame();
        Assert.Equal(1, chat.history!.Place, 0.01f);
        Hands.Press(Key.Escape);
    }

    [Fact]
    public void LinesBesideTheMapCanBePutAwayAndStaySoAfterAMission()
    {
        for (int i = 0; i < 70; i++)
            Hands.Frame();
        Assert.True(chat.chatTextBox!.Object.ActiveInHierarchy);
        Hands.Click(chat.visibilityButton!);
        Assert.False(chat.chatTextBox.Object.ActiveInHierarchy);
        Session.Current.missionRuns = true;
        Hands.Frame();
        Session.Current.missionRuns = false;
        Hands.Frame();
        Assert.False(chat.chatTextBox.Object.ActiveInHierarchy);
        Hands.Click(chat.visibilityButton!);
        Assert.True(chat.chatTextBox.Object.ActiveInHierarchy);
    }
}
