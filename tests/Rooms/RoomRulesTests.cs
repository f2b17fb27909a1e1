/*
 * Feeds sample names, chat text, notices, vehicle builds and calls to the rules that decide what a
 * room shows or accepts, and compares the outcomes with fixed expectations. The tables of strings
 * call one static function per case and keep no state. The later tests set up game objects or a
 * stored preference first, and there the order of steps matters: a build is packed before it is
 * read back, and calls or chat lines are counted before the verdict on the player is asked for.
 */
using System.Text;

namespace Vostrane.Tests;

public sealed class RoomRulesTests : AssemblyTest
{
    /// <summary>
    /// A forbidden word is matched whole and in any case, so the "hell" inside "Michelle" stays
    /// while "HELL!" becomes "*!". The word shrinks to one star whatever its length, and each angle
    /// bracket becomes a star of its own, which leaves the letters of a tag readable but without
    /// effect.
    /// </summary>
    [Theory]
    [InlineData("hello Michelle", "hello Michelle")]
    [InlineData("Titan", "Titan")]
    [InlineData("go to HELL!", "go to *!")]
    [InlineData("ADMIN", "*")]
    [InlineData("<b>x</b>", "*b*x*/b*")]
    [InlineData("device", "device")]
    [InlineData("", "")]
    public void NamesAreFreedOfWhatNobodyMayBeCalled(string name, string clean) =>
        Assert.Equal(clean, RoomWords.SanitizeString(name));

    /// <summary>
    /// Case, accents, spaces, dots and a final @ don't tell names apart, nor do letters of
    /// different scripts with the same shape: Cyrillic "Анна" in capitals reads as Latin "AHHA".
    /// Pairs count too, as "rn" in "Barney" against "m" in "Bamey". A letter more, as in "Joe", is
    /// a real difference.
    /// </summary>
    [Theory]
    [InlineData("Honest1", "hónest l", true)]
    [InlineData("Honest1", "\u041donest1@", true)]
    [InlineData("Honest1", "Honest1.", true)]
    [InlineData("Driver", "Dri\u03bder", true)]
    [InlineData("Lee", "lee", true)]
    [InlineData("Barney", "Bamey", true)]
    [InlineData("Анна", "AHHA", true)]
    [InlineData("Jo", "Joe", false)]
    public void NamesThatAReaderMistakesLookAlike(string one, string other, bool alike) =>
        Assert.Equal(alike, Vostrane.Rooms.PlayerName.LookAlike(one, other));

    /// <summary>
    /// Such a name is replaced as a whole, not trimmed. Dots between letters, a zero for an o, and
    /// a number or @ at the end don't get it through.
    /// </summary>
    [Theory]
    [InlineData("INFO:")]
    [InlineData("Inf0 2@")]
    [InlineData("S.E.R.V.E.R")]
    public void NobodyIsCalledLikeTheGame(string name) =>
        Assert.Equal("Player@", Vostrane.Rooms.PlayerName.Clean(name));

    /// <summary>
    /// Letters outside the name's script are dropped, not translated: "Дима 77Pro" loses "Pro" but
    /// keeps its digits. The full-width H is turned into the plain one first and so survives. A
    /// long name is cut ahead of its final @, which stays, and a name with nothing left becomes
    /// "Player@".
    /// </summary>
    [Theory]
    [InlineData("H\u0585nest1@", "Hnest1@")]
    [InlineData("H\u2160nest\u0661|", "Hnest")]
    [InlineData("\uff28onest1", "Honest1")]
    [InlineData("Дима 77Pro", "Дима 77")]
    [InlineData("Jürgen O'Neill_2", "Jürgen O'Neill_2")]
    [InlineData("さくら", "さくら")]
    [InlineData("WWWWWWWWWWWWWWWWWWWWWWWWWWWWWW@", "WWWWWWWWWWWWWWWWWWWWWWWW@")]
    [InlineData("\u2160\u2161 .", "Player@")]
    public void NamesAreInOneScript(string name, string clean) =>
        Assert.Equal(clean, Vostrane.Rooms.PlayerName.Clean(name));

    /// <summary>
    /// Joiners, soft hyphens, fillers, tag characters and line breaks vanish. The tag character and
    /// the emoji both take two UTF-16 units, so a check unit by unit couldn't keep one and drop the
    /// other.
    /// </summary>
    [Theory]
    [InlineData("Jo\u2060\u00ad\ufe0fe\u3164", "Joe")]
    [InlineData("J\U000e0041oe\n", "Joe")]
    [InlineData("Größe \U0001f600", "Größe \U0001f600")]
    public void NoTextHoldsWhatNobodyCanSee(string text, string clean) =>
        Assert.Equal(clean, Vostrane.Rooms.PlayerName.OneLine(text));

    /// <summary>
    /// Loopback has no origin, and an IPv4 address wrapped in IPv6 counts as the plain one. Of a
    /// true IPv6 address the first 56 bits remain: 2a3 in the fourth group becomes 200, so devices
    /// behind one prefix share an origin.
    /// </summary>
    [Theory]
    [InlineData("127.0.0.1", "")]
    [InlineData("::ffff:10.0.0.7", "10.0.0.7")]
    [InlineData("2001:db8:1:2a3:4:5:6:7", "2001:db8:1:200::")]
    public void AHouseholdHasOneAddress(string address, string origin) =>
        Assert.Equal(origin, Vostrane.Rooms.Link.OriginOf(System.Net.IPAddress.Parse(address)));

    /// <summary>
    /// Mixed spaces shrink to one, so padding can't push text onto what looks like a new line. Of
    /// five marks stacked on a letter three stay, which limits how far it reaches over its
    /// neighbours. Mathematical bold letters go, while Cyrillic and emoji remain.
    /// </summary>
    [Theory]
    [InlineData("hi \u3000  \u00a0Honest1: bye", "hi Honest1: bye")]
    [InlineData("a\u0301\u0302\u0303\u0304\u0305b", "a\u0301\u0302\u0303b")]
    [InlineData("\u042f \U0001f600 <b>", "\u042f \U0001f600 *b*")]
    [InlineData("\U0001d407\U0001d428: bye", ": bye")]
    public void ATextForOthersCoversAndFakesNoOtherLine(string text, string clean) =>
        Assert.Equal(clean, RoomNames.Plain(text));

    /// <summary>
    /// Angle brackets alone make a line bad. Inflected forms such as "bitches" count, but fragments
    /// inside harmless words such as "grass" don't.
    /// </summary>
    [Theory]
    [InlineData("{a} <b>", true)]
    [InlineData("What a BLOODY hill", true)]
    [InlineData("What bitches", true)]
    [InlineData("Nice hill", false)]
    [InlineData("pass the grass, press the button: suspicious butter", false)]
    public void BadWordsAreNoticed(string line, bool isBad) =>
        Assert.Equal(isBad, RoomWords.CheckStringForBadWords(line));

    [Theory]
    [InlineData("Mallory has joined the game</color>", false, true)]
    [InlineData("Jo launch, RT: 00:00.312, lane left Quarter mile </color>", false, true)]
    [InlineData("A new crate has spawned!</color>", true, true)]
    [InlineData("A new crate has spawned!</color>", false, false)]
    [InlineData("<size=90>The game ends now", true, false)]
    public void OnlyNoticesThatGamesSendAreShown(string text, bool isMaster, bool isShown)
    {
        // Jo is the sender. His notice about Mallory is shown but without her name, so a sender
        // can't speak for somebody else. The crate notice passes only from the master, and unknown
        // text from nobody.
        string? shown = RoomNotice.Read(text, "Jo", isMaster, static _ => true);
        Assert.Equal(isShown, shown is not null);
        Assert.DoesNotContain("Mallory", shown ?? "");
        // What this game doesn't see itself isn't shown at all.
        Assert.Null(RoomNotice.Read(text, "Jo", isMaster, static _ => false));
    }

    [Fact]
    public void MutedPlayersAreKeptInOnePreference()
    {
        TextList.Write("muted", ["first", "", "third"]);
        // The texts are joined without separators, so the part before the bar must tell where they
        // end. That is how the empty text in the middle survives the way back.
        Assert.Equal("AwUABQ==|firstthird", Preferences.GetText("muted"));
        Assert.Equal(["first", "", "third"], TextList.Read("muted"));
        TextList.Write("muted", []);
        Assert.Equal("Aw==|", Preferences.GetText("muted"));
        Assert.Empty(TextList.Read("muted"));
        // A damaged preference reads as an empty list and logs an error instead of throwing. The
        // two values fail at different stages, hence the two messages.
        Preferences.SetText("muted", "A|x");
        Assert.Empty(TextList.Read("muted"));
        ExpectError("Corrupt preference file for muted");
        Preferences.SetText("muted", "BAE=|x");
        Assert.Empty(TextList.Read("muted"));
        ExpectError("muted is not a string array");
    }

    [Fact]
    public void ABuildComesThroughARoomAsItWas()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        VehiclePreset build = vehicle.vehiclePreset!;
        // Zero is not what an empty build has here: left out, the rear would get the front's wheels.
        (build.installedRearTires, build.health, build.vehicleName) = (0, 0, "<b>Rusty</b>");
        // The words are covered when the build is read, not when it is written, so the reader
        // doesn't depend on the sender's manners.
        build.wrapLayers = [new WrapLayerInfo(0, "Mud!"), new WrapLayerInfo(0, "Crap driver")];

        byte[] sent = vehicle.GetPresetJsonCompressed();
        VehiclePreset read = VehicleInfo.ReadRoomBuild(sent)!;

        Assert.InRange(sent.Length, 100, 4000);
        Assert.Equal((0, 0), (read.installedRearTires, (int)read.health));
        Assert.Equal("*b*Rusty*/b*", read.vehicleName);
        Assert.Equal(["Mud!", "* driver"], read.wrapLayers!.Select(static layer => layer.text));
        Assert.Equal(build.WornParts, read.WornParts);
        // Null is the answer to bytes that aren't compressed data, to a model that is refused, and
        // to 2 MiB of zeros, which shrink to a few kilobytes and must not be accepted for their
        // small packed size.
        Assert.Null(VehicleInfo.ReadRoomBuild([1, 2, 3]));
        Assert.Null(VehicleInfo.ReadRoomBuild(Zlib.Compress("{\"modelId\":99}"u8)));
        Assert.Null(VehicleInfo.ReadRoomBuild(Zlib.Compress(new byte[2 << 20])));
    }

    [Fact]
    public void AShortMessageCantTakeAllMemoryTimeOrLight()
    {
        // Laid out as a rectangle, 20,001 rows as wide as the longest one would need about 400
        // million cells, from a message of some 160 KB before compression.
        string rows = string.Join(',', Enumerable.Repeat("[]", 20_000));
        string row = string.Join(',', Enumerable.Repeat("true", 20_000));
        string grid = $$"""{"modelId":11,"ownedAttachmentsExtensible":[{{rows}},[{{row}}]]}""";
        Assert.Null(VehicleInfo.ReadRoomBuild(Zlib.Compress(Encoding.UTF8.GetBytes(grid))));

        // Numbers out of range are limited and the build still loads: red 1e30 becomes 1, blue -3
        // becomes 0. Overlong text is cut.
        VehiclePreset build = new(11)
        {
            mainColor = new(1e30f, 0.5f, -3, 1),
            dirtiness = -1e30f,
            wrapLayers = [new WrapLayerInfo(0, new string('x', 100_000))],
        };
        byte[] sent = Zlib.Compress(Encoding.UTF8.GetBytes(BuildJson.WriteShort(build)));
        VehiclePreset read = VehicleInfo.ReadRoomBuild(sent)!;
        Assert.Equal((1, 0.5f, 0), (read.mainColor.r, read.mainColor.g, read.mainColor.b));
        Assert.Equal(0, read.dirtiness);
        Assert.InRange(read.wrapLayers![0].text!.Length, 1, 1000);
    }

    /// <summary>
    /// Somebody can tell one player that he owns an object, and the others not. That player's game then sends what it may
    /// not, through no fault of its own.
    /// </summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(2, true)]
    [InlineData(1, true)]
    public void NobodyIsShutOutForWhatAThirdPlayerMakesHisGameSay(int creator, bool isShutOut)
    {
        EnterRoom().myActor = 1;
        NetworkView view = new GameObject("Truck").Add<NetworkView>();
        (view.owner, view.creator) = (creator, creator);
        Conduct conduct = new();
        // Player 2 repeats the call on an object of player 3, of his own, or of player 1, who
        // judges here. Only with player 3 could somebody else have misled him, so only then do 200
        // calls leave him in.
        for (int i = 0; i < 200; i++)
            view.Take(conduct, new RequestedWork(), 2, Calls.MakeSureJointIsRemoved, [true]);
        Assert.Equal(isShutOut, conduct.IsShutOut(2));
    }

    /// <summary>
    /// A stranger joins again and again with new keys, and says all that newcomers may say. A friend joins meanwhile, or was
    /// there before this player.
    /// </summary>
    [Fact]
    public void AFriendsFirstLinesAreHeardAmongManyNewcomers()
    {
        EnterRoom().myActor = 5;
        // The strangers share household -2 whatever their numbers, so a new number brings no new
        // allowance. Both friends belong to -1: 50 came after this player, number 5, and 4 was
        // there before.
        Conduct conduct = new() { HouseholdOf = static player => player is 4 or 50 ? -1 : -2 };
        // Sum runs at once, so 600 lines have been tried before a friend speaks. At most 120 of
        // them may be heard.
        int heard = Enumerable.Range(10, 30).Sum(stranger => Say(stranger, 20));
        Assert.InRange(heard, 1, 120);
        Assert.Equal(20, Say(50, 20));
        Assert.Equal(40, Say(4, 40));

        int Say(int player, int lines) =>
            Enumerable.Range(0, lines).Count(_ => conduct.HasRoomFor(player, "chat", 12, 1.2, 0.4));
    }

    [Fact]
    public void AClaimedPlaceKeepsOthersOut()
    {
        VehicleInfo first = Spawn(new VehiclePreset(11));
        VehicleInfo second = Spawn(new VehiclePreset(11));
        (first.Object.Layer, second.Object.Layer) = (20, 21);
        GameObject place = new("Place");
        BadBoyDetector detector = place.Add<BadBoyDetector>();
        detector.BadBoySpot = new GameObject("Outside") { Position = new Vector3(130, 0, 100) };
        Collider mine = first.GetInChildren<Collider>()!;
        Collider theirs = second.GetInChildren<Collider>()!;

        // The first to enter claims the place with its layer, 20. The second finds it taken and is
        // moved to within 5 units of BadBoySpot.
        detector.OnTriggerEnter(mine);
        detector.OnTriggerEnter(theirs);
        Assert.Equal(20, detector.goodBoyLayer);
        Assert.InRange(Vector3.Distance(second.Position, detector.BadBoySpot.Position), 0, 5);

        // Leaving frees the place. The other vehicle then claims it by staying, with no new entry
        // needed.
        detector.OnTriggerExit(mine);
        detector.OnTriggerStay(theirs);
        Assert.Equal(21, detector.goodBoyLayer);
    }
}
