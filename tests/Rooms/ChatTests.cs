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

    /// <summary>Endless words once shrank the whole chat until nobody could read it; long ones would cover the road.</summary>
    [Fact]
    public void AnEndlessWordIsBrokenAndTakesFewRows()
    {
        float usual = Height();
        for (int i = 0; i < 5; i++)
            Rooms.Chat.ReceiveChat("A", new string('W', 255), 7);
        Assert.InRange(Height(), 2 * usual, 3.1f * usual);
        Assert.DoesNotContain(
            Interface.Check(1920, 1080),
            fault => fault.Contains("too little room")
        );

        float Height()
        {
            for (int i = 0; i < 70; i++)
                Hands.Frame();
            return chat.chatTextBox!.Area.Rect.Height;
        }
    }

    /// <summary>A hundred strangers come one after the other, say a few long lines each and leave.</summary>
    [Fact]
    public void WhoComesAndGoesPushesOutNoFriendsLines()
    {
        List<string> lines = [];
        for (int i = 0; i < 100; i++)
        {
            lines.Add($"<b>Friend</b>: line {i}");
            for (int j = 0; j < 3; j++)
                lines.Add($"<b>Guest {i}</b>: {new string('x', 250)}");
        }
        string kept = RoomChat.Shorten(string.Join("<br>", lines), ["<b>Friend</b>: "]);

        Assert.InRange(kept.Length, 5000, 11_000);
        Assert.Equal(100, kept.Split("Friend").Length - 1);
        Assert.Contains("Guest 99", kept);
    }

    [Fact]
    public void AFriendsLineStaysBesideTheMapAmongManyOthers()
    {
        Rooms.Chat.ReceiveChat("Friend", "here I am", 8);
        for (int i = 0; i < 20; i++)
            Rooms.Chat.ReceiveChat("Guest", $"{i}", 20 + i % 4);
        string[] shown = Rooms.Chat.Latest(5).Split("<br>");
        Assert.Equal(5, shown.Length);
        Assert.Contains("here I am", shown[0]);
    }

    /// <summary>One person comes again and again, says a line each time and leaves, while a friend talks.</summary>
    [Fact]
    public void AFriendIsReadAlthoughOnePersonSpeaksUnderEverNewNames()
    {
        RoomChat.Line[] lines =
        [
            .. Enumerable
                .Range(0, 12)
                .SelectMany(static i =>
                    (RoomChat.Line[])
                        [new(1, -1, $"friend {i}", i), new(10 + i, -2, $"stranger {i}", i)]
                ),
        ];
        Assert.Equal(
            ["friend 10", "friend 11"],
            RoomChat
                .Choose(lines, 5)
                .Select(static one => one.Text)
                .Where(static t => t[0] == 'f')
                .TakeLast(2)
        );
    }

    /// <summary>Neither of two with one name is known: the first may be a stranger who waits for the friend of another.</summary>
    [Theory]
    [InlineData("Honest1@ 2", "h0nest1@", true)]
    [InlineData("Team 2", "Honest1@", false)]
    [InlineData("Player@ 2", "Player@", false)]
    public void OneIsToldOfTwoPlayersWithTheSameName(string name, string other, bool isTold)
    {
        Vostrane.Rooms.Player first = new(1, "ONE", other) { Household = -1 };
        Vostrane.Rooms.Player second = new(2, "TWO", name);
        Assert.Equal(isTold ? first : null, Acquaintances.NamesakeOf(second, [first, second]));
        Assert.Null(Acquaintances.NamesakeOf(first, [first, second]));
    }

    /// <summary>A stranger comes first and takes the friend's name, so that the server gives the friend a number.</summary>
    [Fact]
    public void AFriendIsKnownByHisKeyAndNotByHisName()
    {
        Acquaintances known = Rooms.Acquaintances;
        known.Remember(new Vostrane.Rooms.Player(2, "FRIEND", "Honest1@"));
        Assert.Equal("H0nest l@ (?)", known.NameFor("STRANGER", "H0nest l@"));
        Assert.Equal("Honest1@", known.NameFor("FRIEND", "Honest1@ 2"));
        Assert.Equal("Honest2@", known.NameFor("OTHER", "Honest2@"));
        // He waits beside the friend until he is known himself.
        known.Remember(new Vostrane.Rooms.Player(3, "STRANGER", "Honest1@ 2 (?)"));
        Assert.Equal("Honest1@ 2", known.NameFor("STRANGER", "Honest1@ 2"));
        Assert.Equal("Honest1@ (?)", known.NameFor("STRANGER", "Honest1@"));
        // No game would let its player choose this name.
        Assert.Equal("Mr *@", known.NameFor("OTHER", "Mr Crap@"));
        Assert.Equal("Honest1@", new Acquaintances(Rooms).NameFor("FRIEND", "Honest1@"));
    }
}
