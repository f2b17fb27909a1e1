/*
 * Builds the controls of one screen edge and registers them with the ControlUIManager. The flag
 * given to the constructor decides the edge, and nearly every position is derived from it, so one
 * piece of code serves both sides. Build creates the groups, then stores them in the manager's
 * fields for the right or the left. Buttons, sliders and gear groups are also appended to arrays
 * that both sides share, so Build should run once for each side, and those arrays must not be null
 * beforehand.
 */
namespace Vostrane.Game;

static partial class DrivingScreen
{
    /// <summary>One edge of the screen: its gauges, pedals, steering and gear lever. The other edge is its mirror.</summary>
    sealed class Side(ControlUIManager hud, GameObject root, GameObject hands, bool right)
    {
        const float Edge = 28;
        /// <summary>
        /// Width of the brake, and the step by which the pedals are set out from the edge.
        /// </summary>
        const float Pedal = 170;

        /// <summary>
        /// Horizontal anchor of this edge, from 0 at the left to 1 at the right. 1 - at is
        /// therefore the opposite edge.
        /// </summary>
        readonly float at = right ? 1 : 0;
        readonly string letter = right ? "R" : "L";

        /// <summary>Away from this edge.</summary>
        float In(float by) => right ? -by : by;

        /// <summary>
        /// Needs the manager's Gauges, Pedals and GearLevers to exist, because the methods called
        /// here write to them.
        /// </summary>
        public void Build()
        {
            GameObject dashboard = AddDashboard();
            GameObject side = AddPedals("PedalsSide", false);
            GameObject bottom = AddPedals("PedalsBottom", true);
            GameObject buttons = AddSteering();
            GameObject wheel = AddWheel();
            GameObject gears = AddGears();
            if (right)
            {
                (hud.DashboardR, hud.PedalsSideR, hud.PedalsBottomR) = (dashboard, side, bottom);
                (hud.SteeringButtonsR, hud.SteeringWheelR, hud.GearsR) = (buttons, wheel, gears);
            }
            else
            {
                (hud.DashboardL, hud.PedalsSideL, hud.PedalsBottomL) = (dashboard, side, bottom);
                (hud.SteeringButtonsL, hud.SteeringWheelL, hud.GearsL) = (buttons, wheel, gears);
            }
        }

        /// <summary>
        /// Creates a group at this edge with the side's letter in its name. On the right,
        /// "Dashboard" becomes "DashboardR", anchored at (1, 1) and moved by (-28, -28), up and
        /// inwards.
        /// </summary>
        GameObject Place(GameObject parent, string name, float width, float height, float y = 1)
        {
            GameObject made = new(name + letter, parent);
            // Positions are counted downwards, so y = 1 is the lower edge and needs a negative
            // margin. A group at another height, such as the gears at 0.45, gets none.
            float down = y == 1 ? -Edge : 0;
            made.Add<RectArea>().Pin(at, y, width, height, In(Edge), down);
            return made;
        }

        /// <summary>
        /// The dial takes 340 of the board's 480 units, against the screen's edge. The remaining
        /// 140 hold the boost gauge and the two outlines, which are pinned to the board's inner
        /// edge.
        /// </summary>
        GameObject AddDashboard()
        {
            const float dial = 340;
            GameObject board = Place(root, "Dashboard", 480, dial);
            GameObject tacho = new("Tachometer", board);
            tacho.Add<RectArea>().Pin(at, 1, dial, dial);
            TachometerManager manager = tacho.Add<TachometerManager>();
            manager.TachRenderer = tacho.Add<Dial>();
            manager.RedBg = tacho.AddIcon("disc");
            manager.RedBg.Area.Fill();
            // Transparent at first, so the red disc is unseen until its colour is changed.
            manager.RedBg.Colour = Color.Clear;
            manager.NeedleTransform = AddNeedle(tacho);
            Text speed = tacho.AddText("", TextStyle.BigFigure);
            speed.FontSize = 84;
            speed.Area.Pin(0.5f, 0.48f, 190, 150);
            Text gear = tacho.AddText("", TextStyle.Heading, Tone.Accent);
            gear.Area.Pin(0.5f, 0.82f, 90, 40);
            Text odometer = tacho.AddText("", TextStyle.Caption, Tone.Quiet);
            odometer.Area.Pin(0.5f, 0.95f, 120, 26);
            foreach (Text text in (Text[])[speed, gear, odometer])
                text.Across = Align.Centre;
            manager.BoostGaugeManager = AddBoost(board);
            GameObject pitch = AddTilt(board, "sideView", 0.53f);
            GameObject roll = AddTilt(board, "rearView", 1);
            manager.ComponentDamageImages = AddLamps(board);
            // The manager has separate fields for the two sides, so both dashboards can exist at
            // once and be updated alike.
            if (right)
            {
                (hud.Gauges.TachometerManagerR, hud.Gauges.SpeedTextR) = (manager, speed);
                (hud.Gauges.GearTextR, hud.Gauges.OdoTextR) = (gear, odometer);
                (hud.Gauges.PitchNeedleR, hud.Gauges.RollNeedleR) = (pitch, roll);
            }
            else
            {
                (hud.Gauges.TachometerManagerL, hud.Gauges.SpeedTextL) = (manager, speed);
                (hud.Gauges.GearTextL, hud.Gauges.OdoTextL) = (gear, odometer);
                (hud.Gauges.PitchNeedleL, hud.Gauges.RollNeedleL) = (pitch, roll);
            }
            return board;
        }

        static GameObject AddNeedle(GameObject dial)
        {
            GameObject needle = new("Needle", dial);
            // Fills the dial, so that both have the same centre and turning the object turns the
            // needle about it.
            needle.Add<RectArea>().Fill();
            needle.Add<Needle>();
            return needle;
        }

        BoostGaugeManager AddBoost(GameObject board)
        {
            GameObject boost = new("Boost", board);
            boost.Add<RectArea>().Pin(1 - at, 0, 116, 116);
            BoostGaugeManager manager = boost.Add<BoostGaugeManager>();
            Dial face = boost.Add<Dial>();
            face.Step = 0;
            manager.NeedleTransform = AddNeedle(boost);
            manager.Unit = boost.AddText("", TextStyle.Caption, Tone.Quiet);
            manager.Unit.Area.Pin(0.5f, 0.84f, 80, 22);
            manager.Unit.Across = Align.Centre;
            return manager;
        }

        /// <summary>The vehicle's outline leans as the vehicle does.</summary>
        GameObject AddTilt(GameObject board, string outline, float y)
        {
            GameObject ring = new(outline, board);
            ring.Add<RectArea>().Pin(1 - at, y, 104, 104);
            Dial face = ring.Add<Dial>();
            face.Step = 0;
            Picture vehicle = ring.AddIcon(outline, Tone.Normal);
            vehicle.Area.Fill(22);
            // Returns the outline and not the ring, so that tilting it leaves the ring still.
            return vehicle.Object;
        }

        /// <summary>One for each part whose health the vehicle knows, in the order in which it tells them.</summary>
        Picture[] AddLamps(GameObject board)
        {
            Row row = board.AddRow("Damage");
            // The row hangs from the board's top edge, and the offset of -60 lifts it above the
            // board.
            row.Object.Get<RectArea>()!.Pin(at, 0, 0, 0, 0, -60);
            // The order must match that of the health values, as lamps and values are paired by
            // position.
            return [.. new[] { "suspension", "damper", "tyre" }.Select(Add)];

            Picture Add(string icon)
            {
                GameObject lamp = new(icon, row.Object);
                lamp.Add<RectArea>().Size = new Vector2(48);
                lamp.Add<Box>().Surface = Surface.Shade;
                Picture shown = lamp.Add<Picture>();
                shown.Sprite = Sprite.Icon(icon);
                lamp.Active = false;
                return shown;
            }
        }

        /// <summary>
        /// Adds a pad that stands on the group's lower edge. x is the distance from this side's
        /// edge, whichever side it is: 170 becomes an offset of -170 on the right and 170 on the
        /// left.
        /// </summary>
        Button AddPad(
            GameObject group,
            string name,
            string icon,
            float x,
            float width,
            float height
        )
        {
            Button pad = group.AddButton("", null, ButtonKind.Pad, icon);
            pad.Object.Name = name;
            pad.Area.Pin(at, 1, width, height, In(x));
            return pad;
        }

        /// <summary>Gas in the corner, brake beside it, or in the other corner when the hands hold a tilted device.</summary>
        GameObject AddPedals(string name, bool apart)
        {
            // Three pedal widths make 510 units, enough for gas (0 to 156), brake (170 to 340) and
            // handbrake (354 to 474).
            float across = apart ? 1920 - 2 * Edge : 3 * Pedal;
            GameObject group = Place(hands, name, apart ? 0 : across, 330);
            if (apart)
            {
                // Replaces what Place has set: the group now stretches from the left edge of the
                // hands layer to the right one. With such anchors the size is relative to the
                // parent, so a width of -56 leaves a margin of 28 on both sides.
                RectArea area = group.Get<RectArea>()!;
                (area.AnchorMin, area.AnchorMax) = (new Vector2(0, 1), new Vector2(1, 1));
                (area.Pivot, area.Offset) = (new Vector2(0.5f, 1), new Vector2(0, -Edge));
                area.Size = new Vector2(-2 * Edge, 330);
            }
            // 14 narrower than a pedal's step, which leaves the gap to the brake.
            Button gas = AddPad(group, "GasButton", "gas", 0, Pedal - 14, 220);
            AddGasSlider(group);
            Button brake = AddPad(group, "BrakeButton", "brake", Pedal, Pedal, 160);
            gas.For(Keys.Throttle, "RT");
            brake.For(Keys.Brake, "LT");
            if (apart)
                brake.Area.Pin(1 - at, 1, Pedal, 160);
            Button hand = AddPad(group, "Handbrake", "handbrake", 2 * Pedal + 14, 120, 120);
            // Here the handbrake is counted from the opposite edge, so its sign is the reverse of
            // what In would give. 170 for the brake and a gap of 14 make 184.
            if (apart)
                hand.Area.Pin(1 - at, 1, 120, 120, right ? Pedal + 14 : -Pedal - 14);
            // The handbrake gets 1 on press and 0 on release, so it is applied for as long as the
            // pad is held. The nitrous below works the same way.
            hand.PointerDown += () => hud.Pedals.RelayHandBrake(1);
            hand.PointerUp += () => hud.Pedals.RelayHandBrake(0);
            hand.For(Keys.Handbrake, "RB");
            Button nitrous = AddPad(group, "Nitrous", "nitro", 2 * Pedal + 14, 120, 84);
            // Lifts the pad above the handbrake's usual place: 120 for its height and 14 for the
            // gap. Adding to the offset keeps the distance from the edge that AddPad has set.
            nitrous.Area.Offset += new Vector2(0, -134);
            nitrous.PointerDown += () => hud.Pedals.RelayNitrous(1);
            nitrous.PointerUp += () => hud.Pedals.RelayNitrous(0);
            // Each call makes a longer array. Two sides with two pedal groups each add four
            // buttons of each kind, and whoever kept the earlier array does not see the later
            // ones.
            hud.Pedals.DiscreteGasButtons = [.. hud.Pedals.DiscreteGasButtons, gas];
            hud.Pedals.DiscreteBrakeButtons = [.. hud.Pedals.DiscreteBrakeButtons, brake];
            hud.Pedals.HandbrakeButtons = [.. hud.Pedals.HandbrakeButtons, hand];
            hud.Pedals.NitroButtons = [.. hud.Pedals.NitroButtons, nitrous.Object];
            return group;
        }

        /// <summary>
        /// Puts an upright slider on the same 156 by 220 corner as the gas button, so the two
        /// overlap if both are shown.
        /// </summary>
        void AddGasSlider(GameObject group)
        {
            GameObject holder = new("GasSlider", group);
            holder.Add<RectArea>().Pin(at, 1, Pedal - 14, 220);
            holder.Add<Box>().Surface = Surface.Shade;
            Slider slider = holder.AddSlider("", 0, 1, 0);
            (slider.IsUpright, slider.Reach) = (true, false);
            slider.Area.Fill(10);
            GameObject pad = holder.AddLayer("Pad");
            // The finger is read by this pad, laid over the whole holder. The slider below it is
            // given no handler.
            pad.Add<TouchPad>().Moved += hud.Pedals.ProcessJoystick;
        }

        /// <summary>
        /// Two pads of 170 and a gap of 20 fill the 360 units. They are pinned to 0 and 1 and not
        /// to at, because left must stay left on both sides of the screen.
        /// </summary>
        GameObject AddSteering()
        {
            GameObject group = Place(hands, "SteeringButtons", 2 * Pedal + 20, 190);
            Button left = group.AddButton("", null, ButtonKind.Pad, "steerLeft");
            left.Area.Pin(0, 1, Pedal, Pedal);
            Button rightward = group.AddButton("", null, ButtonKind.Pad, "steerRight");
            rightward.Area.Pin(1, 1, Pedal, Pedal);
            left.For(Keys.SteerLeft);
            rightward.For(Keys.SteerRight);
            hud.Pedals.DiscreteSteerLeftButtons = [.. hud.Pedals.DiscreteSteerLeftButtons, left];
            hud.Pedals.DiscreteSteerRightButtons =
            [
                .. hud.Pedals.DiscreteSteerRightButtons,
                rightward,
            ];
            return group;
        }

        GameObject AddWheel()
        {
            GameObject group = Place(hands, "SteeringWheel", 340, 340);
            group.Add<SteeringWheel>();
            return group;
        }

        /// <summary>
        /// The three kinds of gear lever share one area. Each goes into an array of its own, so
        /// that one kind can be shown on both sides while the others are hidden.
        /// </summary>
        GameObject AddGears()
        {
            GameObject group = Place(hands, "Gears", 220, 300, 0.45f);
            BoxSlider gate = group.AddLayer("HPattern").Add<BoxSlider>();
            gate.Changed += hud.GearLevers.InputHPattern;
            hud.GearLevers.gearSliders = [.. hud.GearLevers.gearSliders, gate];
            hud.GearLevers.HPatternParents = [.. hud.GearLevers.HPatternParents, gate.Object];
            hud.GearLevers.SequentialParents =
            [
                .. hud.GearLevers.SequentialParents,
                AddSequential(group),
            ];
            hud.GearLevers.RealisticAutoParents =
            [
                .. hud.GearLevers.RealisticAutoParents,
                AddSelector(group),
            ];
            return group;
        }

        /// <summary>
        /// Up at the top and down at the bottom, each 130 high, leave 40 between them in the
        /// group's 300. The argument of RelayGearShift is true for up.
        /// </summary>
        GameObject AddSequential(GameObject group)
        {
            GameObject holder = group.AddLayer("Sequential");
            Button up = holder.AddButton(
                "",
                () => hud.GearLevers.RelayGearShift(true),
                ButtonKind.Pad,
                "up"
            );
            up.Area.Pin(at, 0, 130, 130);
            Button down = holder.AddButton(
                "",
                () => hud.GearLevers.RelayGearShift(false),
                ButtonKind.Pad,
                "down"
            );
            down.Area.Pin(at, 1, 130, 130);
            up.For(Keys.GearUp, "A");
            down.For(Keys.GearDown, "X");
            return holder;
        }

        GameObject AddSelector(GameObject group)
        {
            GameObject holder = new("Selector", group);
            holder.Add<RectArea>().Pin(at, 0.5f, 120, 300);
            holder.Add<Box>().Surface = Surface.Shade;
            // Whole numbers from 0 to 5 stand for the six letters below, so the range must change
            // together with the list of names.
            Slider slider = holder.AddSlider("", 0, 5, 0, hud.GearLevers.InputRealisticAuto);
            (slider.WholeNumbers, slider.IsUpright, slider.Reach) = (true, true, false);
            slider.Area.Pin(0.25f, 0.5f, 56, 290);
            string[] names = ["P", "R", "N", "D", "2", "1"];
            for (int i = 0; i < names.Length; i++)
            {
                // A copy for each turn of the loop. The lambdas would otherwise share i and all
                // set its final value, 6.
                int place = i;
                Button name = holder.AddButton(
                    names[i],
                    () => slider.Value = place,
                    ButtonKind.Plain
                );
                // The letters stand beside the places where the knob rests.
                name.Area.Pin(0.85f, 0.5f, 56, 48, 0, 129 - i * 258f / 5);
            }
            hud.GearLevers.AutoSliders = [.. hud.GearLevers.AutoSliders, slider];
            return holder;
        }
    }
}
